import { expect, test } from "vitest";
import { firstApplication } from "@/data/access";
import { firstProblem } from "@/kit/forms/problems";
import { applicationOptions, buildsOf, groupsOf } from "./builds";
import {
  isFirmwareFile,
  objectKeyOf,
  problemsOf,
  type ReleaseDraft,
  releaseOf,
  withProduct,
} from "./release";

test("builds are ordered as numbers, grouped by major version and searched", () => {
  const released = ["1.9.3", "2.0.0", "1.2.9", "1.2.10", "1.10.0"].map((version, id) => ({
    id,
    version,
    is_release: 1,
  }));
  const trials = [7, 9].map((build_no) => ({ id: build_no, version: "1.2.0", is_release: 0, build_no }));
  const type = { id: 1, firmwares: [...trials, ...released] };
  const shown = (search: string) =>
    groupsOf(buildsOf(type, "release"), search).map((group) => group.map(({ version }) => version));
  expect(shown("")).toEqual([["2.0.0"], ["1.10.0", "1.9.3", "1.2.10", "1.2.9"]]);
  expect(shown("9.")).toEqual([["1.9.3"]]);
  expect(buildsOf(type, "dev").map(({ id }) => id)).toEqual([9, 7]);
});

test("the generators' application is chosen first, and the partners' never", () => {
  const first = (...ids: number[]) =>
    firstApplication(applicationOptions(ids.map((id) => ({ id, name: `A${id}` }))));
  expect([first(1, 16), first(6, 17, 4), first(17)]).toEqual([16, 4, undefined]);
});

const draft: ReleaseDraft = {
  application: 16,
  type_id: 1,
  product_models: [2],
  circuit_versions: [1, 3],
  kind: "release",
  release_type: 2,
  version: "1.0.0",
  features: "Faster",
  file: new File([], "main.bin"),
};

test.each<[Partial<ReleaseDraft>, string | undefined]>([
  [{}, undefined],
  [{ product_models: [], circuit_versions: [] }, "Please select product models"],
  [{ product_models: [] }, "Please select product models"],
  [{ type_id: 2, product_models: [], circuit_versions: [] }, "Please select circuit versions"],
  [{ type_id: 5, circuit_versions: [], kind: "dev", release_type: undefined }, undefined],
  [{ release_type: undefined }, "Please select release type"],
  [{ version: "" }, "Please enter the version"],
  [{ version: "1.0" }, "Version is invalid"],
  [{ version: "1.10.0" }, undefined],
  [{ version: "01.0.0" }, "Version is invalid"],
  [{ features: "" }, "Please enter feature details"],
  [{ file: undefined }, "Please select a file for upload!"],
])("a release with %o: %s", (change, problem) => {
  expect(firstProblem(problemsOf({ ...draft, ...change }))).toBe(problem);
});

test("a release goes out with all that was entered", () => {
  expect(releaseOf(draft, "key")).toEqual({
    device_type_id: 1,
    release_type: 2,
    features: ["Faster"],
    bugfixes: [],
    firmware_link: "key",
    application: 16,
    build: 1,
    version: "1.0.0",
    product_models: [2],
    circuit_versions: [1, 3],
  });
});

test("a development build is a patch, and names circuits only where its product has them", () => {
  expect(releaseOf({ ...draft, kind: "dev" }, "key")).toMatchObject({ release_type: 3, build: 0 });
  expect(releaseOf({ ...draft, type_id: 11 }, "key")).toMatchObject({ circuit_versions: [1, 3] });
  expect(releaseOf({ ...draft, type_id: 5 }, "key")).not.toHaveProperty("circuit_versions");
  expect(withProduct(draft, { id: 60, circuit_versions: [{ id: 1, name: "A" }] }).circuit_versions).toEqual([
    1,
  ]);
});

test("a file is judged and named by the parts before its second point", () => {
  expect(["a.bin", "a.bin.old", "a.BIN", "a.rc.bin"].filter(isFirmwareFile)).toEqual(["a.bin", "a.bin.old"]);
  expect(objectKeyOf(11, "main board.bin.old", 5)).toBe(
    "kelvra/device-management/firmwares/11/main_board_5.bin",
  );
});
