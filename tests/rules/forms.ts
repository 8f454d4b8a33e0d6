import { groupBy, isEqual, pick, uniq } from "es-toolkit";
import { expect, vi } from "vitest";
import { answers, open, rest, told, whileRefused } from "./application";
import { correctAll, entriesOf } from "./fields";
import { click, expectSame, find, lastOf, onTop, press } from "./page";
import { loseLine } from "./sockets";

interface Place {
  address: string;
  /** From the page at the address to the form, where that has no address of its own. */
  reach?(): Promise<void>;
  /** Where its fields are, if they don't lie over the page. */
  fields?: string;
}

export interface Form extends Place {
  account: string;
  /** The button that saves it. */
  save: string;
  /** The fields that are corrected, or else left: without these all are corrected. */
  corrects?: RegExp;
  leaves?: RegExp;
  /** Where something new is found once it is there. */
  again?: Place;
  /** What else a save may change or take away, such as "/territories/list". */
  follows?: RegExp;
}

/** What a save may lead to, such as "When do you want to apply updated pricing?". */
const question = ".ant-modal-confirm .ant-btn:last-child";

/** A list of plain values is one. */
const hasParts = (value: unknown): value is object =>
  Array.isArray(value) ? value.some(hasParts) : typeof value === "object" && value !== null;

/** What goes on by itself, or says who was there last. */
const movesByItself = /^(update_(by|time)|device_sync_status|pending_messages_found)$/;

/** Records by their id, so that one that is added moves no other. */
const partsOf = (value: object): Record<string, unknown> =>
  Array.isArray(value)
    ? Object.fromEntries(value.map((part, place) => [part.order_id ?? part.id ?? part.key ?? place, part]))
    : { ...value };

/**
 * What has another value now, or none, such as '/customers/list customers 3008 name: "A" became "B"'. What went without
 * saying may be said now.
 */
function changesIn(was: unknown, is: unknown, at: string): string[] {
  if (isEqual(was, is)) return [];
  if (!hasParts(was) || !hasParts(is)) return [`${at}: ${JSON.stringify(was)} became ${JSON.stringify(is)}`];
  const [before, now] = [partsOf(was), partsOf(is)];
  return Object.keys(before).flatMap((key) => {
    if (movesByItself.test(key)) return [];
    if (key in now) return changesIn(before[key], now[key], `${at} ${key}`);
    return `${at} ${key}: ${Array.isArray(was) ? "gone" : "lost"}`;
  });
}

/** Some records hold others as text. */
const opened = (_: string, value: unknown) =>
  typeof value === "string" && value.startsWith('{"') ? JSON.parse(value) : value;

/** Tells what has changed on the platform from now on, in what the page has asked for. Its live figures stand still. */
async function watchPlatform() {
  const moment = Date.now();
  const questions = [...answers.keys()].filter((question) => !question.includes("/login/"));
  const ask = async () => {
    const present = Date.now();
    vi.setSystemTime(moment);
    const replies = await Promise.all(
      questions.map(async (question) => JSON.parse(await (await fetch(question)).text(), opened)),
    );
    vi.setSystemTime(present);
    return replies;
  };
  const before = await ask();
  return async () => {
    const after = await ask();
    return questions.flatMap((question, place) =>
      changesIn(before[place], after[place], question.replace(/^.*\/v[\d.]+|\?.*/g, "")),
    );
  };
}

/** The records that have changed in lists, where it is more than one of a list. */
function changedTogether(changes: string[]) {
  const records = uniq(changes.flatMap((change) => /^\S+\/list \D+ \d+\b/.exec(change) ?? []));
  const lists = groupBy(records, (record) => record.replace(/ \d+$/, ""));
  return Object.values(lists).filter(({ length }) => length > 1);
}

/** What stands on the page, or in the drawer over it; but for the times of day. */
const page = () => told(onTop()).filter((word) => !/\d:\d\d/.test(word));

/** Somebody puts the phone away, and comes back later than any page waits to be renewed. */
async function sleep() {
  vi.setSystemTime(Date.now() + 61 * 60_000);
  document.dispatchEvent(new Event("visibilitychange"));
  await rest();
}

/**
 * A form that is saved untouched changes nothing. What was entered stays while all is filled in and the page behind is
 * renewed, and after a refusal, which is said. Once it is saved, the page behind shows it, no other record has changed,
 * and it stands in the form when that is opened again.
 */
export async function keepsEntries(form: Form) {
  const { account, corrects = /^/, leaves = /^$/, again, follows = /^$/ } = form;
  const formAt = ({ fields = ".ant-drawer, .ant-modal" }: Place) => lastOf(fields);
  const current = () => {
    const found = formAt(form);
    if (!found) throw new Error(`The form isn't open at ${location.hash}`);
    return found;
  };
  const send = async () => {
    await press(form.save);
    const agree = lastOf(question);
    if (agree) await click(agree);
  };
  const goTo = async ({ address, reach }: Place) => {
    location.hash = `#${address}`;
    await rest();
    await reach?.();
  };

  await open(account, form.address);
  await form.reach?.();
  const changes = await watchPlatform();
  // Some offer it only once something was changed.
  if (!again && find(form.save)) {
    await send();
    expect(await changes(), "changed by a save without changes").toEqual([]);
    await goTo(form);
  }

  const stood = entriesOf(current());
  const typed = await correctAll(current, (name) => leaves.test(name) || !corrects.test(name));
  const entered = entriesOf(current());
  expect(entered, "corrected").not.toEqual(stood);
  expect(entered, "typed, and there when all is filled in").toMatchObject(pick(typed, Object.keys(entered)));
  await sleep();
  expect(entriesOf(current()), "after the phone has slept").toEqual(entered);

  const reconnect = loseLine();
  await whileRefused(send).finally(reconnect);
  await rest();
  expect(document.body.textContent, "what a refusal says").toMatch(/Not now|Not connected/);
  expect(entriesOf(current()), "after a refusal").toEqual(entered);

  const filled = current();
  await send();
  const changed = (await changes()).filter((change) => !follows.test(change));
  const gone = changed.filter((change) => change.endsWith("lost"));
  expect(gone, "lost by the save").toEqual([]);
  expect(changedTogether(changed), "records that changed together").toEqual([]);

  // Another drawer may have lain under it.
  const shown = formAt(form) === filled ? undefined : page();
  await open(account, location.hash.slice(1));
  if (shown) expectSame("Behind the saved form", shown, page());
  await goTo(again ?? form);
  if (!again) return expect(entriesOf(current()), "opened again").toMatchObject(entered);
  // It may be told there in words, or stand in a field of another name.
  const place = formAt(again) ?? onTop();
  const words = ` ${told(place).join(" ")} `;
  // Such as "1 L" for 1, and an analyzer without the gases that are named behind it.
  const isTold = (entry: string) => words.includes(` ${entry.replace(/\(.*/, "")} `);
  const stored = entriesOf(place);
  const isThere = ([name, entry]: [string, string]) => {
    if (name in stored) return stored[name] === entry;
    return isTold(entry) || (name in typed && Object.values(stored).includes(entry));
  };
  const lost = Object.entries(entered).filter((one) => !isThere(one));
  expect(lost, "entered, and not there once it was saved").toEqual([]);
}
