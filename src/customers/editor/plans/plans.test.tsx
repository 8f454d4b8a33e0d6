import { render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test } from "vitest";
import type { CustomerApplication } from "@/data/records";
import { storedApplicationsOf } from "../applications";
import { sampleOffer } from "../sample-offer";
import { ApplicationPlanSelector } from "./ApplicationPlanSelector";

function show(entry: Partial<CustomerApplication>) {
  const application_details = [{ application_id: 16, ...entry }];
  render(
    <ApplicationPlanSelector
      offer={sampleOffer({ stored: application_details })}
      applications={storedApplicationsOf({ status: "success", application_details })}
      has_fuel_delivery={false}
      onFuelDelivery={noop}
      onChange={noop}
    />,
  );
}

test.each([null, undefined])("a customer whose features are stored as %s can get them all", (none) => {
  show({ plan_id: 17, features_list: none as undefined });
  const feature = screen.getByRole("treeitem", { name: /Dashboard/ });
  expect(feature.className).not.toMatch(/disabled/);
});
