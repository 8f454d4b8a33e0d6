import type { ReactNode } from "react";
import { readQuery } from "@/data/page-paths";
import { isPhone } from "@/data/screen";
import { classes } from "@/kit/controls/classes";
import type { Answer } from "@/kit/feedback/Asking";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { ListPage } from "@/kit/lists/ListPage";
import type { AlertPageProps } from "./page-props";
import { turnTo } from "./turn-to";
import "./settings.css";

export const SettingsSection = { THINGS: "THINGS_SETTINGS", USER: "USER_SETTINGS" } as const;

export const isAtUsers = ({ location }: AlertPageProps) => readQuery(location.search)["section"] === "user";

interface Props {
  page: AlertPageProps;
  /** The rules are the rental category's. */
  isRental?: boolean;
  /** The selects of the page, of the tab and of the list. */
  choices?: ReactNode;
  onQuickOptions?(): void;
  /** What the tab waits for. */
  answer?: Answer<unknown>;
  children?: ReactNode;
}

function Waiting({ answer: { failure, retry } }: { answer: Answer<unknown> }) {
  if (failure) return <LoadFailure isAlone failure={failure} onRetry={retry} />;
  return (
    <div className="klvr-card">
      <SkeletonRows count={2} />
    </div>
  );
}

/** What all tabs of the alert settings share. The tabs and selects stay while the rest loads, or fails. */
export function SettingsFrame({ page, isRental, choices, onQuickOptions, answer, children }: Props) {
  const thingsName = isPhone() ? "Thing Settings" : "Things Settings";
  const tabs = [
    { value: SettingsSection.THINGS, name: isRental ? "Alert Settings" : thingsName },
    { value: SettingsSection.USER, name: "User Settings" },
  ];
  const changeSettingsView = (tab: string) =>
    turnTo(page, { section: tab === SettingsSection.USER ? "user" : undefined });
  return (
    <ListPage
      id={isRental ? "iot_rule_management" : "rule_management"}
      className={classes("alert-settings", page.customer_id !== undefined && "is-embedded")}
      title={page.customer_id === undefined && !isPhone() && "Alerts"}
      tabs={{
        tabs,
        value: isAtUsers(page) ? SettingsSection.USER : SettingsSection.THINGS,
        onChange: changeSettingsView,
      }}
      head={
        onQuickOptions && (
          <button type="button" className="klvr-button-link" onClick={onQuickOptions}>
            Quick Options
          </button>
        )
      }
      isLoaded
      onRetry={() => answer?.retry()}
    >
      <div className="alert-choices">{choices}</div>
      {answer && !answer.hasCome ? <Waiting answer={answer} /> : children}
    </ListPage>
  );
}
