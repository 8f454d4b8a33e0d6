import { Head } from "./gaze";

const heads = new Map<number, Head>();

/** Everybody who watches a camera sees it turn. */
export function headOf(camera_id: number): Head {
  const head = heads.get(camera_id) ?? new Head();
  heads.set(camera_id, head);
  return head;
}
