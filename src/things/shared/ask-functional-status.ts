import { updateThingFunctionalStatus } from "@/data/endpoints/things";
import { outcomeOf } from "@/data/requests/outcome";
import { askFirst } from "@/kit/feedback/ask-first";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { functionalLabel } from "./functional-status";

interface Change {
  name: string;
  from?: string;
  to: string;
  onChanged(): void;
}

/** The ids hold the signed-in client, not the thing's. */
export const askFunctionalStatus = (
  ids: Parameters<typeof updateThingFunctionalStatus>[0],
  { name, from, to, onChanged }: Change,
  answers?: { okText: string; cancelText: string },
) =>
  askFirst({
    title: "Change Functional Status",
    about: name,
    content: `Do you want to change the functional status for ${name} from ${functionalLabel(from)} to ${functionalLabel(to)}?`,
    isDangerous: true,
    ...answers,
    onOk: async () => {
      const outcome = await outcomeOf(updateThingFunctionalStatus(ids, { functional_status: to }));
      if (tellOutcome(outcome, `Functional status updated: ${name}`)) onChanged();
    },
  });
