import { getThingCategoryDetails } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { ThingAttributes } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { CategoryFormRenderer } from "./CategoryFormRenderer";

interface Props {
  client_id: number | string;
  application_id: number | string;
  category_id: number;
  stored?: ThingAttributes;
  isBusy: boolean;
  onEdited(isEdited: boolean): void;
  /** Gets the stored attributes with the form's changes laid over them. */
  saveThingsData(attributes: ThingAttributes): void;
}

/** The machine information of an asset, in the sections that the platform describes for its category. */
export function ThingInfoForm({ client_id, application_id, category_id, stored, ...props }: Props) {
  const getThingsCategoryDetails = async () => {
    const reply = await replyOf(
      getThingCategoryDetails({ client_id, application_id, category_id }, { rental: true }),
    );
    return listOf(reply.thing_category_details?.sections).filter((section) => !section["hidden"]);
  };
  return (
    <div className="klvr-card things-info-config">
      <Asked question={category_id} ask={getThingsCategoryDetails}>
        {(sections) =>
          sections.length > 0 ? (
            // A form takes its first values only: a save may have brought what others changed.
            <CategoryFormRenderer
              key={JSON.stringify(stored)}
              name="things_config_info"
              sections={sections}
              defaultValues={stored ?? {}}
              submissionInProcess={props.isBusy}
              onEdited={props.onEdited}
              onFormSubmit={props.saveThingsData}
            />
          ) : (
            <NoDataComponent text="This thing type has no machine information." />
          )
        }
      </Asked>
    </div>
  );
}
