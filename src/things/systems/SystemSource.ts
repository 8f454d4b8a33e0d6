import { getProtocolConfig, getThingTemplateDetails } from "@/data/endpoints/things";
import type { ProtocolForms, SystemTemplateDetails } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";

export interface LoadedTemplate {
  id: string;
  details: SystemTemplateDetails;
  /** Kind, make and model, joined by "_". */
  key: string;
}

/** Under whom templates and protocols are asked for. */
export interface SystemOwner {
  client_id: number | string;
  application_id: number | string;
  rental?: boolean;
}

function once<Value>(kept: Map<string, Promise<Value>>, id: string, ask: () => Promise<Value>) {
  if (!kept.has(id)) {
    const asked = ask();
    kept.set(id, asked);
    asked.catch(() => kept.delete(id));
  }
  return kept.get(id)!;
}

/** The details of system templates and the forms of protocols, each fetched once. A failure rejects and isn't kept. */
export class SystemSource {
  private readonly templates = new Map<string, Promise<LoadedTemplate>>();
  private readonly protocols = new Map<string, Promise<ProtocolForms>>();

  constructor(
    private readonly owner: SystemOwner,
    private readonly category: number,
  ) {}

  template(id: string) {
    const { client_id, application_id, rental } = this.owner;
    return once(this.templates, id, async () => {
      const reply = await replyOf(
        getThingTemplateDetails(
          { client_id, application_id, category_id: this.category, template_id: id },
          { rental },
        ),
      );
      return { id, details: reply.template_details ?? {}, key: reply.template_key ?? "" };
    });
  }

  protocol(id: string) {
    const { client_id, application_id, rental } = this.owner;
    return once(this.protocols, id, async () => {
      const { config } = await replyOf(
        getProtocolConfig({ client_id, application_id, protocol_id: id }, { rental }),
      );
      return config ?? {};
    });
  }
}
