import { memo, useState } from "react";
import DownOutlined from "@ant-design/icons/DownOutlined";
import UpOutlined from "@ant-design/icons/UpOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { SystemEditorProps } from "../../systems/editor-props";
import { SystemEditor } from "../../systems/SystemEditor";
import { type Change, setFuelSensorType, withSetup } from "../draft/changes";
import type { ThingDraft } from "../draft/draft";
import { type Choices, findDevice } from "../load";

interface Props extends Pick<SystemEditorProps, "setup" | "catalogue" | "category" | "edit_mode" | "source"> {
  device?: number;
  choices: Choices;
  change(change: Change): void;
}

/** The detailed configuration of the device, for those who open it. */
export const DeviceSystems = memo(function DeviceSystems({ device, choices, change, ...editor }: Props) {
  const [isAsked, ask] = useState(false);
  const isOpen = isAsked && device !== undefined;
  return (
    <>
      <AntButton
        icon={isOpen ? <UpOutlined aria-hidden /> : <DownOutlined aria-hidden />}
        aria-expanded={isOpen}
        onClick={() => (device ? ask(!isOpen) : notifyUser("error", "Please Select a Device"))}
      >
        Detailed Device Configuration
      </AntButton>
      {isOpen && (
        <SystemEditor
          key={device}
          {...editor}
          deviceType={findDevice(choices, device)?.type_id}
          templates={choices.systemTemplates ?? []}
          protocols={choices.protocols ?? []}
          onChange={(edit) => change((draft) => withSetup(draft, edit))}
          onTemplate={(setup, template) => setFuelSensorType(setup as ThingDraft, template)}
        />
      )}
    </>
  );
});
