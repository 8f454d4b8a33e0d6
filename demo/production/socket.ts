/*
 * Plays the automatic tests of an item to a tester's page over a socket. A connection is let in
 * only for an account that may produce; then the page attaches to an item, starts the run and gets
 * a status message for each step. The attached entry and the one timer belong to the socket, and
 * every message that changes the item or the run stops the timer first, so a socket never has two
 * runs at once.
 */
import type { Server, Socket } from "socket.io";
import { QcTestStatus } from "@/data/records";
import { QC_TEST_NAMESPACE, type QcAutoTestUpdate, type QcEntity, QcMessage } from "@/data/socket/qc-test";
import type { Account } from "../accounts";
import { accountOfToken } from "../sessions";
import { listen } from "../socket-messages";
import { now, waitFor } from "../world/clock";
import { testsOf } from "./plans";
import { answersOf, faulty, planOfItem, record } from "./quality";
import { type Entry, entryOf, mayProduce } from "./store";

/** Seconds that a device takes for one test. */
const PACE = 0.7;

/**
 * Reads the status that record has just stored, so it has to be called after it.
 */
function verdictOn({ item }: Entry): QcAutoTestUpdate {
  if (item.qc_test_status === QcTestStatus.failed) {
    const failure_reason = faulty.has(item) ? "The modem finds no network." : "A manual test has failed.";
    return { final_status: QcTestStatus.failed, failure_reason };
  }
  const isOpen = item.qc_test_status === QcTestStatus.inProgress;
  return {
    final_status: QcTestStatus.passed,
    warning: isOpen ? "The manual tests are not complete yet." : null,
  };
}

function serveTester(socket: Socket, user: Account) {
  let entry: Entry | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tell = (update: QcAutoTestUpdate) => socket.emit(QcMessage.status, update);

  // Tells the results of the first `done` tests and sets a timer for one more. With three tests it
  // speaks four times, for 0, 1, 2 and 3. Only the last step stores anything, so a run that is
  // broken off leaves the item as it was.
  function play(tested: Entry, done: number) {
    const all = testsOf(planOfItem(tested)).filter(({ test }) => test.type === "auto").length;
    if (all === 0) return void tell({ warning: "This item has no automatic tests." });
    const isLast = done === all;
    const details = answersOf(tested, "auto", done, isLast && faulty.has(tested.item));
    if (isLast) record(tested, "auto", details, { tested_by: user.name, tested_at: now() });
    else timer = setTimeout(play, waitFor(PACE), tested, done + 1);
    tell({ details, ...(isLast && verdictOn(tested)) });
  }

  listen<QcEntity>(socket, QcMessage.attach, ({ entity_type, entity_id }) => {
    clearTimeout(timer);
    entry = entryOf(entity_type, entity_id);
    socket.emit(QcMessage.attached);
    tell(entry ? { details: {} } : { failure_reason: "There is no such item." });
  });
  socket.on(QcMessage.start, () => {
    clearTimeout(timer);
    if (entry) play(entry, 0);
  });
  listen<QcEntity>(socket, QcMessage.detach, () => {
    clearTimeout(timer);
    entry = undefined;
    socket.emit(QcMessage.detached);
  });
  socket.on("disconnect", () => clearTimeout(timer));
}

/** Plays an item's automatic tests, one after the other. */
export function serveQcTests(io: Server) {
  const service = io.of(`/${QC_TEST_NAMESPACE}`);
  service.use((socket, next) => {
    const user = accountOfToken(socket.handshake.query.s_token?.toString());
    // The account is kept on the socket because the connection handler below needs it again.
    socket.data.user = user;
    next(user && mayProduce(user) ? undefined : new Error("Please sign in."));
  });
  service.on("connection", (socket) => serveTester(socket, socket.data.user as Account));
}
