import { isNil, isNotNil } from "es-toolkit";
import { getProductTestStatus, resetProductQcTest } from "@/data/endpoints/production";
import { type ProductionItem, type QcTestProgress, QcTestStatus } from "@/data/records";
import { outcomeOf, replyOf, settled } from "@/data/requests/outcome";
import { askFirst } from "@/kit/feedback/ask-first";
import { AntInfoModal } from "@/kit/feedback/AntInfoModal";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
import { itemKinds } from "../items/kinds";
import type { InventoryRow } from "../items/rows";

/* What a row's buttons ask of the platform. Each tells the user how it ended. */

/** The answer of a product's last status check. */
export interface StatusCheck {
  test: "Success" | "Failure";
  test_message: string;
  /** Of the item as it was then. It says nothing of a later one. */
  qc_state: string;
}

export interface QcNews {
  change: Partial<ProductionItem>;
  check?: StatusCheck;
}

/** What a check or a reset leaves out stays as it was: the item must not show as untested. */
const changeOf = ({ qc_test_progress, qc_test_status }: QcTestProgress): Partial<ProductionItem> => ({
  ...(isNotNil(qc_test_progress) && { qc_test_progress }),
  ...(isNotNil(qc_test_status) && { qc_test_status: Number(qc_test_status) || 0 }),
});

/** Half an answer to a submission changes nothing. */
export const progressOf = (answer: QcTestProgress): Partial<ProductionItem> =>
  isNil(answer.qc_test_progress) || isNil(answer.qc_test_status) ? {} : changeOf(answer);

export const qcStateOf = ({ qc_test_status, qc_test_progress }: Partial<ProductionItem>) =>
  `${qc_test_status} ${qc_test_progress}`;

const untested: Partial<ProductionItem> = { qc_test_progress: 0, qc_test_status: QcTestStatus.notTested };

export async function productTestStatus(client_id: number, row: InventoryRow): Promise<QcNews | undefined> {
  const outcome = await outcomeOf(getProductTestStatus({ client_id, product_id: row.id }));
  if (outcome.kind !== "done") return void tellOutcome(outcome);
  const { is_test_pass, message = "", product_qr } = outcome.reply;
  const test = is_test_pass ? "Success" : "Failure";
  notifyUser(is_test_pass ? "success" : "error", message || test);
  const change = { ...changeOf(outcome.reply), sl_no: product_qr || row.sl_no };
  return {
    change,
    check: { test, test_message: message, qc_state: qcStateOf({ ...row.all_data, ...change }) },
  };
}

export async function productTestReset(client_id: number, row: InventoryRow): Promise<QcNews | undefined> {
  const outcome = await outcomeOf(resetProductQcTest({ client_id, product_id: row.id }));
  if (outcome.kind !== "done") return void tellOutcome(outcome);
  const { reset_status, message } = outcome.reply;
  const isReset = reset_status === "success";
  notifyUser(
    isReset ? "success" : "error",
    `${row.sl_no}: ${message || `The test was ${isReset ? "" : "not "}reset.`}`,
  );
  return { change: { ...(isReset && untested), ...changeOf(outcome.reply) } };
}

/** Once a product has left the factory, its test stands. */
export const mayReset = ({ vendor_id, manufacturer_id, client_id }: ProductionItem) =>
  !vendor_id || (vendor_id === manufacturer_id && !client_id);

const question = { okText: "Yes", cancelText: "No", className: "delete-modal" };

export const confirmReset = (row: InventoryRow, onOk: () => void) =>
  askFirst({ ...question, title: `Are you sure reset test for ${row.sl_no} ?`, about: row.sl_no, onOk });

export const showTestStatus = (row: InventoryRow, { test, test_message }: StatusCheck) =>
  AntInfoModal({
    type: "info",
    title: `Test status for ${row.sl_no}`,
    content: (
      <>
        <p>{test}</p>
        <p>{test_message}</p>
      </>
    ),
  });

export function deleteItem(client_id: number, row: InventoryRow, onDone: () => void) {
  const { type, id, name, sl_no, customer_name } = row;
  const { remove, deletedWord, deleteQuestion } = itemKinds[type];
  const item = `${name} (${sl_no})`;
  return askFirst({
    ...question,
    isDangerous: true,
    title: deleteQuestion,
    about: `${item}${customer_name && ` of ${customer_name}`}`,
    onOk: async () => {
      const outcome = await settled(replyOf(remove({ client_id, item_id: id }), "Something went wrong!"));
      if (tellOutcome(outcome, `${deletedWord} deleted successfully: ${item}`)) onDone();
    },
  });
}
