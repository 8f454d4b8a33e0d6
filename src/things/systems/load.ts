import { uniq } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getProtocolsList, getSystemTemplatesList } from "@/data/endpoints";
import { listOf } from "@/data/lenient";
import type { SystemConfiguration } from "@/data/records";
import { replyOf, settled } from "@/data/requests/outcome";
import { templateIdsOf } from "./system-entries";
import { type SystemOwner, SystemSource } from "./SystemSource";

export const checkUserIsSuperAdmin = (page: Pick<PageProps, "getViewAccess">) =>
  page.getViewAccess(["ThingManagement:ModifyConfigTemplateDetails"]);

/** What can be chosen, and the templates in use. One that is gone must not keep the user from choosing another. */
export async function loadSystemChoices(owner: SystemOwner, category: number, stored: SystemConfiguration[]) {
  const { client_id, application_id, rental } = owner;
  const source = new SystemSource(owner, category);
  const [{ template_list }, { protocol_list }, used] = await Promise.all([
    replyOf(getSystemTemplatesList(client_id, application_id, category, rental)),
    replyOf(getProtocolsList(client_id, application_id, rental)),
    Promise.all(uniq(templateIdsOf(stored)).map((id) => settled(source.template(id)))),
  ]);
  return {
    templates: listOf(template_list),
    protocols: listOf(protocol_list),
    inUse: used.flatMap((outcome) => (outcome.kind === "done" ? outcome.reply : [])),
    isIncomplete: used.some(({ kind }) => kind !== "done"),
  };
}
