import { memo, useEffect, useState } from "react";
import QrcodeOutlined from "@ant-design/icons/QrcodeOutlined";
import { delay, uniq } from "es-toolkit";
import type { Device, ThingInfo } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { BackCloses } from "@/kit/controls/BackCloses";
import { notifyUser } from "@/kit/feedback/notify-user";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { canScanCode, scanCode } from "@/phone";
import { deviceIdsOf, type DeviceSystems } from "../../shared/configurations";
import { deviceName } from "../../shared/owners";
import { templateIdOf } from "../../shared/systems";
import { choicesOf, ViewEditMultiSelect, ViewEditSelect } from "../fields";
import { type Choices, findDevice } from "../load";

interface Props {
  stored?: ThingInfo;
  device?: number;
  systems: DeviceSystems;
  choices: Choices;
  isQuick: boolean;
  isLoading: boolean;
  /** The chosen device would record nothing. */
  isSilenced: boolean;
  /** The chosen device feeds another thing already. */
  isLinked: boolean;
  edit_mode: boolean;
  onDevice(id: number | undefined): void;
  onSystemTemplates(ids: string[]): Promise<void>;
}

interface ScanProps {
  /** What the code is looked up in has yet to come. */
  isLoading: boolean;
  onScanned(code: string): void;
}

function ScanButton({ isLoading, onScanned }: ScanProps) {
  const [scan, setScan] = useState<AbortController>();
  useEffect(() => () => scan?.abort(), [scan]);
  const start = async () => {
    const stop = new AbortController();
    setScan(stop);
    const code = await scanCode(stop.signal).catch((error: Error) => notifyUser("error", error.message));
    setScan(undefined);
    if (code) onScanned(code);
  };
  return scan ? (
    <>
      <BackCloses onBack={() => scan.abort()} />
      <AntButton className="thing-scan-stop" onClick={() => scan.abort()}>
        Cancel
      </AntButton>
    </>
  ) : (
    <AntButton icon={<QrcodeOutlined aria-hidden />} loading={isLoading} onClick={start}>
      Scan QR Code
    </AntButton>
  );
}

export const DeviceChoice = memo(function DeviceChoice({
  stored,
  device,
  choices,
  edit_mode,
  ...props
}: Props) {
  const [first, ...further] = deviceIdsOf(stored ?? {});
  const nameOf = (id: number) =>
    deviceName(findDevice(choices, id) ?? stored?.devices?.find((one) => one.id === id) ?? { id });
  const optionsOf = (devices: Device[] = []) =>
    devices
      .filter(({ id }) => !further.includes(id))
      .map((one) => ({ value: String(one.id), label: deviceName(one) }));
  const unlisted = first && !findDevice(choices, first) ? [{ id: first, qr_code: nameOf(first) }] : [];
  const groups = [
    { label: "Assigned", options: optionsOf([...unlisted, ...(choices.assigned ?? [])]) },
    { label: "Unassigned", options: optionsOf(choices.unassigned) },
  ].filter(({ options }) => options.length > 0);
  const options = groups.flatMap((group) => group.options);

  const onQRCodeScanned = (code: string) => {
    const found = options.find(({ label }) => label === code.trim());
    if (found) props.onDevice(Number(found.value));
    else notifyUser("error", `No device ${code} is available for this asset`);
  };

  const templates = uniq(Object.values(props.systems).map(templateIdOf));
  // What is chosen next comes to these, also while they are being fetched.
  const [chosen, setChosen] = useState<string[]>();
  const onTemplates = async (ids: string[]) => {
    setChosen(ids);
    // Those that hang aren't part of what is saved.
    await Promise.race([props.onSystemTemplates(ids), delay(PATIENCE)]);
    setChosen((latest) => (latest === ids ? undefined : latest));
  };
  const offersCustom = !props.isQuick || templates.includes("custom");
  return (
    <div className="thing-fields">
      <ViewEditSelect
        edit_mode={edit_mode}
        label="Device"
        placeholder="Select Device"
        allowClear
        loading={props.isLoading}
        value={device}
        options={options}
        groups={groups}
        onChange={(id) => props.onDevice(Number(id) || undefined)}
      />
      <ViewEditMultiSelect
        edit_mode={edit_mode}
        label="System Templates"
        placeholder="Select Configuration"
        // Elsewhere parameters can also be ticked one by one.
        isMissing={props.isQuick && props.isSilenced}
        loading={props.isLoading}
        value={chosen ?? templates}
        options={[
          ...(offersCustom ? [{ value: "custom", label: "Custom" }] : []),
          ...choicesOf(choices.systemTemplates),
        ]}
        onChange={onTemplates}
      />
      {edit_mode && canScanCode() && (
        <ScanButton isLoading={props.isLoading && !choices.unassigned} onScanned={onQRCodeScanned} />
      )}
      {props.isLinked && <p className="thing-hint is-wide">This device is linked to another asset, too.</p>}
      {further.length > 0 && (
        <p className="thing-hint is-wide">
          Also fitted, and kept as configured: {further.map(nameOf).join(", ")}
        </p>
      )}
    </div>
  );
});
