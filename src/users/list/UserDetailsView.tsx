import type { Territory } from "@/data/records";
import { isPhone } from "@/data/screen";
import { BackButton } from "@/kit/actions/BackButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { Facts } from "@/kit/text/Facts";
import { idsOf, isAll } from "../choice";
import { ActionIcons } from "./actions";
import { Name, Tags } from "./columns";
import { ContactLine } from "./ContactLine";
import type { CellProps } from "./list-view";
import { namesOf, roleNamesOf } from "./rows";

interface Props extends CellProps {
  /** Absent where they aren't in use, or haven't come. */
  territories?: readonly Territory[];
  goBackToList(): void;
}

function UserFacts({ row, view, territories }: Props) {
  const { designation, applications = [], territory_ids } = row.user;
  const { roles, allApplications } = view.directory;
  const given = isAll(territory_ids) ? ["All Territories"] : namesOf(idsOf(territory_ids), territories ?? []);
  return (
    <Facts
      facts={[
        !isPhone() && ["Name", <Name key="name" row={row} />],
        ["Email", <ContactLine key="email" row={row} view={view} kind="email" mark="details" />],
        ["Phone", <ContactLine key="mobile" row={row} view={view} kind="mobile" mark="details" />],
        ["Role", roleNamesOf(row, roles)[0] ?? "-"],
        ["Last Login", row.login],
        !!designation && ["Designation", designation],
        ["Applications", <Tags key="applications" names={namesOf(applications, allApplications)} />],
        !!territories && given.length > 0 && ["Territories", <Tags key="territories" names={given} />],
      ]}
    />
  );
}

/** One user: in place of the list on a phone, elsewhere in a drawer beside it. */
export function UserDetailsView(props: Props) {
  const { row, view, goBackToList } = props;
  const icons = <ActionIcons row={row} view={view} />;
  if (!isPhone()) {
    return (
      <AntDrawer
        visible
        className="user-details"
        title="User Details"
        width={Math.min(589, window.innerWidth)}
        maskClosable={false}
        extra={icons}
        onClose={goBackToList}
      >
        <UserFacts {...props} />
      </AntDrawer>
    );
  }
  return (
    <section className="user-details klvr-card">
      <header>
        <BackButton label="Back to the users" onClick={goBackToList} />
        <h2>
          <Name row={row} />
        </h2>
        {icons}
      </header>
      <UserFacts {...props} />
    </section>
  );
}
