import type { ReactNode } from "react";
import BankOutlined from "@ant-design/icons/BankOutlined";
import CheckCircleFilled from "@ant-design/icons/CheckCircleFilled";
import CrownOutlined from "@ant-design/icons/CrownOutlined";
import RocketOutlined from "@ant-design/icons/RocketOutlined";
import SendOutlined from "@ant-design/icons/SendOutlined";
import StarOutlined from "@ant-design/icons/StarOutlined";
import { sortBy } from "es-toolkit";
import type { ApplicationPlan } from "@/data/records";
import { classes } from "@/kit/controls/classes";
import { ADVANCE_PLAN, planWords } from "../catalogue";
import { onlyRental } from "../customer-types";

const pictures = new Map<string, ReactNode>([
  ["Basic", <SendOutlined key="basic" />],
  ["Advance", <RocketOutlined key="advance" />],
  ["Premium", <StarOutlined key="premium" />],
  ["Premium Plus", <CrownOutlined key="plus" />],
  ["Enterprise", <BankOutlined key="enterprise" />],
]);

interface Props {
  plans: readonly ApplicationPlan[];
  types: readonly number[];
  picked: readonly (number | undefined)[];
  note?: string;
  onPick(plan_id: number): void;
}

export function PlanCards({ plans, types, picked, note, onPick }: Props) {
  const shown = sortBy(
    plans.filter(({ plan_id }) => !onlyRental(types) || plan_id === ADVANCE_PLAN),
    [({ plan_order = 0 }) => plan_order],
  );
  return (
    <section>
      <h4>Select Plan *</h4>
      {note && <p className="plan-note">{note}</p>}
      {shown.length === 0 && <p className="plan-note">This application has no plans to choose from.</p>}
      <div className="plan-cards">
        {shown.map((plan) => (
          <button
            key={plan.plan_id}
            type="button"
            className={classes("plan-card", plan.is_disabled && "plan-card-greyed")}
            data-plan={plan.plan_name}
            aria-pressed={picked.includes(plan.plan_id)}
            onClick={() => onPick(plan.plan_id)}
          >
            {pictures.has(plan.plan_name) && <i aria-hidden>{pictures.get(plan.plan_name)}</i>}
            <span>
              <strong>{plan.plan_name}</strong> <small>{planWords(plan)}</small>
            </span>
            <CheckCircleFilled aria-hidden />
          </button>
        ))}
      </div>
    </section>
  );
}
