import { uniq } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getProtocolsList, getSystemTemplatesList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { SystemConfiguration } from "@/data/records";
import { outcomeOf, settled } from "@/data/requests/outcome";
import { templateIdsOf } from "./system-entries";
import { type SystemOwner, SystemSource } from "./SystemSource";

export const checkUserIsSuperAdmin = (page: Pick<PageProps, "getViewAccess">) =>
  page.getViewAccess(["ThingManagement:ModifyConfigTemplateDetails"]);

/** What can be chosen, and the templates in use. What is missing must not keep the user from the rest, nor from the sync. */
export async function loadSystemChoices(owner: SystemOwner, category: number, stored: SystemConfiguration[]) {
  const { client_id, application_id, rental } = owner;
  const source = new SystemSource(owner, category);
  const [templates, protocols, used] = await Promise.all([
    outcomeOf(getSystemTemplatesList({ client_id, application_id, category_id: category }, { rental })),
    outcomeOf(getProtocolsList({ client_id, application_id }, { rental })),
    Promise.all(uniq(templateIdsOf(stored)).map((id) => settled(source.template(id)))),
  ]);
  const missing = [
    templates.kind !== "done" && "The templates could not be loaded.",
    protocols.kind !== "done" && "The protocols could not be loaded.",
    used.some(({ kind }) => kind !== "done") && "The details of a template could not be loaded.",
  ];
  return {
    source,
    templates: templates.kind === "done" ? listOf(templates.reply.template_list) : [],
    protocols: protocols.kind === "done" ? listOf(protocols.reply.protocol_list) : [],
    inUse: used.flatMap((outcome) => (outcome.kind === "done" ? outcome.reply : [])),
    failure: missing.filter(Boolean).join(" "),
  };
}
