import { updateThingFunctionalStatus } from "@/data/endpoints/things";
import { outcomeOf } from "@/data/requests/outcome";
import { functionalLabel } from "./functional-status";

export type FunctionalChange = ReturnType<typeof functionalChange>;

/** What is asked before a thing gets another functional status, what is sent, and what is told after it. */
export const functionalChange = (
  /** Of the signed-in client, not of the thing's. */
  ids: Parameters<typeof updateThingFunctionalStatus>[0],
  name: string,
  from: string | undefined,
  to: string,
) => ({
  title: "Change Functional Status",
  question: `Do you want to change the functional status for ${name} from ${functionalLabel(from)} to ${functionalLabel(to)}?`,
  submit: () => outcomeOf(updateThingFunctionalStatus(ids, { functional_status: to })),
  doneText: `Functional status updated: ${name}`,
});
