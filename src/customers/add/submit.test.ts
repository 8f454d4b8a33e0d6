import { beforeEach, expect, test, vi } from "vitest";
import { onLostAnswer } from "@/data/requests/lost-answers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { startingApplications } from "../editor/applications";
import { newDetails } from "../editor/draft";
import { sampleOffer } from "../editor/sample-offer";
import { uploadLogo } from "../editor/save";
import { type Administrator, administratorProblems, noAdministrator } from "./administrator";
import { addCustomer } from "./submit";

const platform = vi.hoisted(() => ({
  createCustomer: vi.fn(),
  getRolesList: vi.fn(),
  addClientUser: vi.fn(),
  removeCustomer: vi.fn(),
}));
vi.mock("@/data/endpoints/customers", () => platform);
vi.mock("@/data/endpoints/users", () => platform);
vi.mock("@/data/endpoints/devices", () => ({
  getFileUploadPolicy: async () => ({ status: "failure", message: "No policy" }),
}));

const status = "success";
const taken = { status: "failure", message: "Taken." };
const user = { ...noAdministrator, name: "Ada Byron", mobile_no: "919000" };

beforeEach(() => {
  vi.resetAllMocks();
  platform.createCustomer.mockResolvedValue({ status, new_customer_id: 9 });
  platform.getRolesList.mockResolvedValue({
    status,
    roles_list: [
      { id: 4, role_type: 2 },
      { id: 6, role_type: 1 },
    ],
  });
  platform.addClientUser.mockResolvedValue({ status });
});

function add(sample = {}, first: Administrator = user, more: number[] = []) {
  const offer = sampleOffer(sample);
  const [start, ...rest] = startingApplications(offer);
  const applications = [start!, ...rest, ...more.map((application_id) => ({ ...start!, application_id }))];
  const draft = { details: newDetails(offer.viewer, {}), applications };
  return addCustomer(draft, offer, first);
}

test("a partner's first user is its administrator, in all that it sells", async () => {
  expect(await add({ types: [2] })).toEqual({ kind: "done", reply: { id: 9 } });
  const ada = {
    contact_id: null,
    first_name: "Ada Byron",
    last_name: "",
    email: "",
    mobile_no: "+919000",
    designation: "",
    industry_sets: [],
  };
  expect(platform.addClientUser.mock.lastCall).toEqual([
    9,
    {
      ...ada,
      application_details: [{ application_id: 17, role_id: 6, reports_to: 0 }],
      applications: [17, 16],
      industries: "*",
      things: [],
      territory_ids: "*",
    },
  ]);
  // An end customer's sees all its things, in each of its applications.
  await add({}, { ...user, email: "ada@demo.example ", documents: { aadhar_front: "a.png" } }, [4]);
  expect(platform.addClientUser.mock.lastCall).toEqual([
    9,
    {
      ...ada,
      email: "ada@demo.example",
      application_details: [{ application_id: 16, role_id: 6, reports_to: 0 }],
      applications: [16, 4],
      industries: [],
      things: "*",
      territory_ids: [],
      documents: { aadhar: { front: "a.png", back: "", verified: 1 } },
    },
  ]);
});

test("a logo that can't be stored is told, and left out", async () => {
  const complain = vi.fn();
  expect(await uploadLogo(new File([], "a.png"), complain)).toBeUndefined();
  expect(complain).toHaveBeenCalledWith("No policy");
});

test("a customer is added without a user that nobody entered", async () => {
  expect(await add({}, noAdministrator)).toMatchObject({ kind: "done" });
  expect(platform.addClientUser).not.toHaveBeenCalled();
});

test("once the customer stays, a failed user is no reason to try again", async () => {
  platform.addClientUser.mockRejectedValue(new Error("No network"));
  const userErrorMessage = "User addition failed ! Unable to load data!";
  expect(await add()).toEqual({ kind: "done", reply: { id: 9, userErrorMessage } });
  platform.getRolesList.mockResolvedValueOnce({ status: "failure", message: "No roles." });
  const withoutRoles = { id: 9, userErrorMessage: "User addition failed ! No roles." };
  expect(await add()).toEqual({ kind: "done", reply: withoutRoles });
  // Nor can one be who would have the rights of nobody.
  platform.getRolesList.mockResolvedValueOnce({ status, roles_list: [{ id: 4, role_type: 2 }] });
  expect(await add()).toEqual({ kind: "done", reply: { id: 9, userErrorMessage: "User addition failed !" } });

  // The list may have been loaded while the customer was there.
  const look = vi.fn();
  const leave = onLostAnswer(look);
  platform.addClientUser.mockResolvedValue(taken);
  platform.removeCustomer.mockResolvedValueOnce({ status }).mockResolvedValueOnce(taken);
  expect(await add({ isRentalStore: true })).toEqual({
    kind: "failed",
    message: "Customer addition failed! Taken.",
  });
  expect(look).toHaveBeenCalledOnce();
  leave();
  expect(await add({ isRentalStore: true })).toMatchObject({ kind: "done", reply: { id: 9 } });
});

test("where no answer tells whether a customer was added, it is said that its first user wasn't", async () => {
  platform.createCustomer.mockRejectedValue(new RequestFailure("failed", "No answer came.", true));
  const message = "No answer came. Its first user was not added.";
  expect(await add()).toMatchObject({ kind: "failed", message, mayBeDone: true });
  expect(platform.addClientUser).not.toHaveBeenCalled();
});

test("a rider who may have been added without an answer isn't taken away again", async () => {
  platform.addClientUser.mockRejectedValue(new RequestFailure("failed", "No answer came.", true));
  const reply = { id: 9, userErrorMessage: "First user: No answer came." };
  expect(await add({ isRentalStore: true })).toEqual({ kind: "done", reply });
  expect(platform.removeCustomer).not.toHaveBeenCalled();
});

test.each([
  [{}, false, []],
  [{ name: "Ada" }, false, ["email"]],
  [{ email: "ada+plant@demo.example" }, false, ["name"]],
  [{ name: "Ada", email: "ada@", mobile_no: "919000" }, false, ["email"]],
  [{ name: "Ada", email: "ada@demo.example" }, true, ["mobile_no"]],
])("the first user %j (store: %s) lacks %j", (entered, isRentalStore, fields) => {
  const { viewer } = sampleOffer({ isRentalStore });
  expect(Object.keys(administratorProblems({ ...noAdministrator, ...entered }, viewer))).toEqual(fields);
});
