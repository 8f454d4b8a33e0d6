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

/** Names all that this user can change on the screen although the record has no place for it. */
function unsavedHint(mayModify: boolean, withParameters: boolean) {
  if (!mayModify) return withParameters && "Which system reads which parameter is not saved on this page.";
  const unsaved = withParameters
    ? "sampling time, interface, protocol and which system reads a parameter"
    : "sampling time, interface and protocol";
  return `Changes to ${unsaved} are not saved on this page.`;
}

/** The system editor of the pages that work by device: it loads its own choices, and a template fills its forms. */
export function ConfigTemplateForm({
  page,
  thing,
  active_device: device,
  edited,
  onChange,
  children,
  ...editor
}: ConfigTemplateFormProps) {
  const { owner, category } = editor;
  const mayModify = checkUserIsSuperAdmin(page);
  const hint = unsavedHint(mayModify, !editor.withoutParameters);
  return (
    <Asked
      keepsAnswer
      question={[owner, category, templateIdsOf(listOf(thing.configurations))]}
      ask={() => loadSystemChoices(owner, category, listOf(thing.configurations))}
    >
      {({ templates, protocols, inUse, failure }) => {
        const stored = setupOfEntries(configurationsOf(thing, device), inUse, editor.catalogue);
        return (
          <>
            {children}
            {failure && <FailedNotice isLine message={failure} />}
            {hint && <p className="thing-hint system-saved-hint">{hint}</p>}
            <SystemEditor
              {...editor}
              key={device}
              edit_mode
              templateFills="forms"
              withFuelSensor={hasFuelSensors(owner.application_id)}
              mayModify={mayModify}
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
