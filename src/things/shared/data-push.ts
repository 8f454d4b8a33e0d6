import type { StationAttributes, Thing } from "@/data/records";

export type Pushing = Pick<Thing, "thing_details" | "spcb_status" | "cpcb_status" | "dmd_status">;

const colours: Record<string, string> = { 0: "red", 1: "green", 2: "yellow" };
const colourOf = (isSetUp: unknown, status: unknown) =>
  (isSetUp ? colours[String(status)] : undefined) ?? "grey";

/** How a station's data reaches the state's board, the central board and its display board. */
export function dataPushOf({ thing_details, spcb_status, cpcb_status, dmd_status }: Pushing) {
  const { spcb_data_push_details: spcb, cpcb_data_push_details: cpcb } = (thing_details ??
    {}) as StationAttributes;
  const state = colourOf(Number(spcb?.server_type) > 0, spcb_status);
  const medium = String(spcb?.data_push_medium) === "0" ? "s" : "d";
  return {
    state,
    stateText: state === "grey" ? "S" : `S ${spcb?.server_type}${medium}`,
    central: colourOf(Number(cpcb?.push_data), cpcb_status),
    board: colourOf(Number(dmd_status) < 2, dmd_status),
  };
}
