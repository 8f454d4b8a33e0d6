import type { ReactNode } from "react";
import ArrowLeftOutlined from "@ant-design/icons/ArrowLeftOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import ControlOutlined from "@ant-design/icons/ControlOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import { isPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { FormActions } from "@/kit/forms/FormActions";
import type { ConfigMode, ThingDraft } from "./draft/draft";
import { OptionCardSelector } from "./OptionCardSelector";
import "./thing-editor.css";

interface Props {
  draft: ThingDraft;
  edit_mode: boolean;
  /** What a new thing may have is still being loaded. */
  isLoading: boolean;
  /** It is being saved, or a file or the address of a picked place is on its way. */
  isBusy: boolean;
  show_quick_switch: boolean;
  children: ReactNode;
  onMode(mode: ConfigMode): void;
  onEdit(): void;
  onBack(): void;
  onReset(): void;
  onSave(): void;
}

const modes = [
  { value: "quick", name: "Quick Config", picture: <ThunderboltOutlined aria-hidden /> },
  { value: "advanced", name: "Detailed Advanced Config", picture: <ControlOutlined aria-hidden /> },
] as const;

/** The heading above the sections, and the buttons below them. */
export function EditorFrame({ draft: { stored, mode, fields }, edit_mode, onBack, ...props }: Props) {
  const title = stored ? "Configure Asset" : "Add Asset";
  const isWide = !isPhone();
  return (
    <div className="thing-editor">
      <div className="thing-editor-head">
        {isWide && <h1>{title}</h1>}
        {props.show_quick_switch && (
          <OptionCardSelector value={mode} options={modes} onChange={props.onMode} />
        )}
        {!edit_mode && (
          <AntButton icon={<EditOutlined aria-hidden />} onClick={props.onEdit}>
            Edit
          </AntButton>
        )}
        {isWide && <AntButton type="text" icon={<CloseOutlined />} aria-label="Close" onClick={onBack} />}
      </div>
      {props.children}
      <FormActions>
        {!isWide && <AntButton icon={<ArrowLeftOutlined />} aria-label="Back" onClick={onBack} />}
        {/* A picked place or a file that is still on its way would come after a reset. */}
        {isWide && (
          <AntButton
            disabled={!edit_mode || Boolean(stored && props.isBusy)}
            onClick={stored ? props.onReset : onBack}
          >
            {stored ? "Reset" : "Cancel"}
          </AntButton>
        )}
        <AntButton
          type="primary"
          loading={props.isBusy}
          disabled={
            !edit_mode ||
            props.isBusy ||
            props.isLoading ||
            (isWide && !stored && !(fields.thingType && fields.thingName))
          }
          onClick={props.onSave}
        >
          {title}
        </AntButton>
      </FormActions>
    </div>
  );
}
