import type { ReactNode } from "react";
import { ApplicationCode, type PageProps } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { ThingInfo } from "@/data/records";
import { Asked } from "@/kit/feedback/Asked";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import type { Catalogue } from "../shared/catalogue";
import { configurationsOf, type DeviceSetup } from "../shared/configurations";
import { checkUserIsSuperAdmin, loadSystemChoices } from "./load";
import { setupOfEntries, templateIdsOf } from "./system-entries";
import { SystemEditor } from "./SystemEditor";
import type { SystemOwner } from "./SystemSource";

/** By device; one that wasn't touched has no entry. */
export type EditedSystems = Record<number, DeviceSetup>;

export const hasFuelSensors = (application_id: number | string) =>
  Number(application_id) === ApplicationCode.generatorMonitoring;

export interface ConfigTemplateFormProps {
  page: Pick<PageProps, "getViewAccess">;
  owner: SystemOwner;
  category: number;
  thing: Pick<ThingInfo, "configurations">;
  active_device: number;
  /** The parameters that the device's systems may read. */
  catalogue: Catalogue;
  withoutParameters?: boolean;
  edited: EditedSystems;
  onChange(change: (edited: EditedSystems) => EditedSystems): void;
  /** Stands above the editor once that is there. */
  children?: ReactNode;
}

/** The system editor of the pages that work by device: it loads its own choices, and a template fills its forms. */
export function ConfigTemplateForm({
  page,
  thing,
  active_device: device,
  owner,
  edited,
  onChange,
  children,
  ...editor
}: ConfigTemplateFormProps) {
  const { category } = editor;
  return (
    <Asked
      keepsAnswer
      question={[owner, category, templateIdsOf(listOf(thing.configurations))]}
      ask={() => loadSystemChoices(owner, category, listOf(thing.configurations))}
    >
      {({ source, templates, protocols, inUse, failure }) => {
        const first = setupOfEntries(configurationsOf(thing, device), inUse, editor.catalogue);
        const stored = { ...first, first };
        return (
          <>
            {children}
            {failure && <FailedNotice isLine message={failure} />}
            {!editor.withoutParameters && (
              <p className="thing-hint system-saved-hint">
                Which system reads which parameter is not saved on this page.
              </p>
            )}
            <SystemEditor
              {...editor}
              key={device}
              edit_mode
              templateFills="forms"
              withFuelSensor={hasFuelSensors(owner.application_id)}
              mayModify={checkUserIsSuperAdmin(page)}
              source={source}
              templates={templates}
              protocols={protocols}
              setup={edited[device] ?? stored}
              onChange={(change) => onChange((now) => ({ ...now, [device]: change(now[device] ?? stored) }))}
            />
          </>
        );
      }}
    </Asked>
  );
}
