import { useState } from "react";
import type { Device, ThingCategory, ThingInfo } from "@/data/records";
import "@/things/assets/assets.css";
import { noChoices } from "@/things/editor/load";
import { DeviceDetailsSection } from "@/things/mobile-configuration/DeviceDetailsSection";
import { GeneralSection } from "@/things/mobile-configuration/GeneralSection";
import type { CustomerData } from "@/things/mobile-configuration/load";
import { processData } from "@/things/mobile-configuration/mobile-draft";
import "@/things/shared/fields.css";
import { Piece, Pieces } from "../Piece";

const category = {
  id: 67,
  name: "Tanker",
  parameter_details: [
    { key: "speed", name: "Speed" },
    { key: "fuel", name: "Fuel Level" },
    { key: "lat", name: "Latitude" },
    { key: "long", name: "Longitude" },
    { key: "overspeed", name: "Overspeed", type: "fault" },
  ],
} as ThingCategory;

const devices = [
  { id: 5, name: "KQ5" },
  { id: 9, name: "KQ9" },
];

const thing = {
  name: "Tanker 4",
  category: category.id,
  latitude: 20.29,
  longitude: 85.82,
  is_iot_enabled: 1,
  configurations: [
    { source_id: 5, parameters: [{ destination_key: "speed" }] },
    { source_id: 9, parameters: [{ destination_key: "fuel" }] },
  ],
} as unknown as ThingInfo;

const data = { categories: [category] } as CustomerData;
const choices = { ...noChoices, assigned: devices.map(({ id, name }) => ({ id, qr_code: name }) as Device) };

/** No address opens this form. No platform stands behind this page, so it has no templates and no save. */
export default function ThingShortForm() {
  const [draft, change] = useState(() => processData(thing, category));
  return (
    <Pieces>
      <Piece name="GeneralSection" wide>
        <div className="asset-form">
          <GeneralSection isOwn draft={draft} data={data} choices={choices} change={change} />
        </div>
      </Piece>
      {draft.choice.devices.length > 0 && (
        <Piece name="DeviceDetailsSection" wide>
          <div className="asset-form">
            <DeviceDetailsSection
              page={{ getViewAccess: () => true }}
              owner={{ client_id: 1, application_id: 16 }}
              draft={draft}
              devices={devices.filter(({ id }) => draft.choice.devices.includes(id))}
              change={change}
            />
          </div>
        </Piece>
      )}
    </Pieces>
  );
}
