import { ApplicationCode } from "@/data/access";
import { AntTag } from "@/kit/controls/AntTag";
import type { ListColumn } from "@/kit/lists/list-columns";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import { nameIn } from "../choice";
import { ActionMenu } from "./actions";
import { ContactLine } from "./ContactLine";
import type { CellProps, ListView } from "./list-view";
import { namesOf, roleNamesOf, thingTagsOf, type UserRow } from "./rows";

export const Tags = ({ names }: { names: readonly string[] }) =>
  names.length === 0 ? (
    "-"
  ) : (
    <span className="users-tags">
      {names.map((name, index) => (
        <AntTag key={index}>{name}</AntTag>
      ))}
    </span>
  );

const lines = (names: readonly string[]) =>
  names.length === 0 ? "-" : names.map((name, index) => <div key={index}>{name}</div>);

export const Name = ({ row }: { row: UserRow }) => (
  <>
    {row.name} {!row.isActive && <StateTag tone="bad">Inactive</StateTag>}
  </>
);

function UserCell({ row, view }: CellProps) {
  const opens = row.isActive && view.setting === "staff";
  return (
    <div className="user-cell">
      <div>
        {opens ? (
          <button type="button" className="klvr-button-link user-name" onClick={() => view.run("view", row)}>
            {row.name}
          </button>
        ) : (
          <span className="user-name">
            <Name row={row} />
          </span>
        )}
        <div className="users-quiet">{row.user.designation}</div>
      </div>
      <div>
        <ContactLine row={row} view={view} kind="email" mark="list" />
        <ContactLine row={row} view={view} kind="mobile" mark="list" />
        {row.login_allowed && <div className="users-quiet">Last login: {row.login}</div>}
      </div>
    </div>
  );
}

function RolesByApplication({ row, view: { directory } }: CellProps) {
  return row.role_details.map(({ application_id, role_id }) => {
    const application = directory.applications.find(({ id }) => id === application_id);
    const role = nameIn(application?.roles ?? [], role_id) ?? nameIn(directory.roles, role_id);
    return (
      application &&
      role && (
        <div key={application_id} className="user-role">
          <div className="users-quiet">{application.name}</div>
          {role}
        </div>
      )
    );
  });
}

function middleColumns(view: ListView): ListColumn<UserRow>[] {
  const { setting, directory, things, rights } = view;
  const role = { key: "role", title: "Role", width: "18%" };
  if (setting === "customer") {
    return [
      {
        ...role,
        width: "24%",
        leastWidth: 320,
        render: (row) => <RolesByApplication row={row} view={view} />,
      },
    ];
  }
  const roleNames = (row: UserRow) => roleNamesOf(row, directory.roles);
  const applications: ListColumn<UserRow> = {
    key: "applications",
    title: "Applications",
    render: ({ user }) => lines(namesOf(user.applications ?? [], directory.allApplications)),
  };
  const givenThings: ListColumn<UserRow> = {
    key: "things",
    title: rights.application_id === ApplicationCode.temperatureMonitoring ? "Loggers" : "Things",
    render: ({ user }) => <Tags names={thingTagsOf(user, things ?? [])} />,
  };
  return [
    { ...role, width: "14%", render: (row) => lines(roleNames(row)), sortBy: (row) => roleNames(row).join() },
    { ...(setting === "staff" ? applications : givenThings), width: "24%", leastWidth: 200 },
  ];
}

export const columnsOf = (view: ListView): ListColumn<UserRow>[] => [
  {
    key: "name",
    title: "Name",
    leastWidth: 360,
    render: (row) => <UserCell row={row} view={view} />,
    sortBy: ({ name }) => name,
  },
  ...middleColumns(view),
  {
    key: "action",
    title: "Action",
    width: 80,
    align: "center",
    render: (row) => <ActionMenu inTable row={row} view={view} />,
  },
];

/** A user in the phone's list. */
function UserCard({ row, view }: CellProps) {
  const mark = row.login_allowed ? "list" : undefined;
  return (
    <RowCard
      title={<Name row={row} />}
      caption={roleNamesOf(row, view.directory.roles).map((name, index) => (
        <span key={index} className="user-card-role">{`(${name})`}</span>
      ))}
      corner={<ActionMenu row={row} view={view} />}
      onOpen={row.isActive ? () => view.run("view", row) : undefined}
    >
      {(row.email_id || row.phone) && (
        <div>
          <ContactLine row={row} view={view} kind="email" mark={mark} />
          <ContactLine row={row} view={view} kind="mobile" mark={mark} />
        </div>
      )}
    </RowCard>
  );
}

export const cardOf = (view: ListView) => (row: UserRow) => <UserCard row={row} view={view} />;
