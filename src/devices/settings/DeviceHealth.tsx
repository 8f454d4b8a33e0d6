import type { DevicePageProps } from "../shared/paths";
import { mayViewDevices } from "../shared/rights";
import { DeviceSettingsHeader } from "./DeviceSettingsHeader";
import { ClosedTab, TabLayout } from "./TabLayout";

const readings = ["Network Strength", "GPRS Strength", "Date and Time", "Memory Health", "Sensor Health"];

/** No service tells these readings, so none is shown. */
export function DeviceHealth(page: DevicePageProps) {
  if (!mayViewDevices(page)) return <ClosedTab />;
  return (
    <TabLayout>
      <DeviceSettingsHeader page={page} tab="health" device_id={page.match.params["device_id"]} status={{}} />
      <section className="klvr-card device-health">
        <h3 className="klvr-error">Data Communication Failed</h3>
        <ul>
          {readings.map((name) => (
            <li key={name}>{name} - NA</li>
          ))}
        </ul>
      </section>
    </TabLayout>
  );
}
