import type { Fields } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { AntModal } from "@/kit/controls/AntModal";

const ranges = [
  ["Input Range", "input"],
  ["Output Range", "output"],
];

/** Shows how a parameter's raw value is scaled. It changes nothing. */
export function ScaleDialog({ values, onClose }: { values: Fields; onClose(): void }) {
  const shown = (name: string, stored: unknown) => (
    <AntInputNumber readOnly aria-label={name} value={stored as number | undefined} />
  );
  return (
    <AntModal
      visible
      title="Scale"
      width={750}
      footer={<AntButton onClick={onClose}>Close</AntButton>}
      onCancel={onClose}
    >
      <div className="system-scale">
        <div>
          <span>Multiplier</span>
          {shown("Multiplier", (values["scaleMultiplier"] ?? values["src_multiplier"]) || 0)}
          <span>Offset</span>
          {shown("Offset", (values["scaleOffset"] ?? values["src_offset"]) || 0)}
        </div>
        <p>OR</p>
        <div>
          {ranges.flatMap(([range, key]) => [
            <span key={range}>{range}</span>,
            <div key={key} className="system-scale-range">
              {shown(`${range} Min`, values[`${key}_min`])}
              {shown(`${range} Max`, values[`${key}_max`])}
            </div>,
          ])}
        </div>
      </div>
    </AntModal>
  );
}
