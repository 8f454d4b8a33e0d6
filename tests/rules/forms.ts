import { expect } from "vitest";
import { press } from "@/kit/fake-user";
import { open, pass, refuses, rest, told } from "./application";
import { correctAll, entriesOf } from "./fields";

export interface Form {
  account: string;
  address: string;
  /** From the page at the address to the form, where that has no address of its own. */
  reach?(): Promise<void>;
  /** Where its fields are. */
  fields?: string;
  /** The button that sends it. */
  save: string;
  /** Fields that are left as they are. */
  leaves?: RegExp;
}

/** What was entered stays while the page behind is renewed, and after a refusal; and it is there when the form is opened again. */
export async function holdsEntries({ account, address, reach, fields = ".form-drawer", save, leaves }: Form) {
  const form = () => [...document.querySelectorAll(fields)].at(-1)!;
  const openForm = async () => {
    await open(account, address);
    await reach?.();
  };
  await openForm();
  const entered = await correctAll(form, (name) => Boolean(leaves?.test(name)));
  await pass(600);
  expect(entriesOf(form()), "after ten minutes").toEqual(entered);

  refuses.path = /./;
  await press(save);
  await rest();
  refuses.path = undefined;
  expect(told().join(" "), "what a refusal says").toContain("Not now");
  expect(entriesOf(form()), "after a refusal").toEqual(entered);

  await press(save);
  await rest();
  await openForm();
  expect(entriesOf(form()), "opened again").toEqual(entered);
}
