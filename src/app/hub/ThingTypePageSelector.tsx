import type { PageProps } from "@/data/access";
import type { HubProps } from "@/data/page-paths";
import { LoadedPage } from "../LoadedPage";
import { matchHubPath, pageOfView } from "../routes";
import { PageNotSupported } from "./PageNotSupported";

interface Props {
  page: PageProps & HubProps;
  page_name: string;
}

/** The page for a view of the chosen kind of things, or the report or trips that the address names. */
export function ThingTypePageSelector({ page, page_name }: Props) {
  const { host_app_name = page.app_name, location, thing_type, template_id } = page;
  const found = matchHubPath(`/${host_app_name}/dg-monitoring`, location.pathname);
  if (found) {
    const { key } = found.route;
    return <LoadedPage key={key} name={key} page={{ ...page, match: found.match }} />;
  }
  const key = pageOfView(page_name, Number(thing_type), template_id);
  return key ? <LoadedPage name={key} page={page} /> : <PageNotSupported />;
}
