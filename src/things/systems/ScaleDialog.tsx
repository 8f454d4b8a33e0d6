import type { Fields } from "@/data/records";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { AntModal } from "@/kit/controls/AntModal";

function Shown({ name, placeholder, value }: { name: string; placeholder: string; value?: number }) {
  return <AntInputNumber readOnly aria-label={name} placeholder={placeholder} value={value} />;
}

/** Shows how a parameter's raw value is scaled. It changes nothing. */
export const ScaleDialog = ({ values, onClose }: { values: Fields; onClose(): void }) => (
  <AntModal
    visible
    title="Scale"
    width={750}
    okText="Save"
    cancelText="Discard"
    onOk={onClose}
    onCancel={onClose}
  >
    <div className="system-scale">
      <div>
        <span>Multiplier</span>
        <Shown
          name="Multiplier"
          placeholder="Enter Multiplier Value"
          value={Number(values["scaleMultiplier"]) || 0}
        />
        <span>Offset</span>
        <Shown name="Offset" placeholder="Enter Offset Value" value={Number(values["scaleOffset"]) || 0} />
      </div>
      <p>OR</p>
      <div>
        {["Input Range", "Output Range"].flatMap((range) => [
          <span key={range}>{range}</span>,
          <div key={`${range} fields`} className="system-scale-range">
            <Shown name={`${range} Min`} placeholder="Enter Min Value" />
            <Shown name={`${range} Max`} placeholder="Enter Max Value" />
          </div>,
        ])}
      </div>
    </div>
  </AntModal>
);
