import type { ChangeEvent, CSSProperties } from "react";
import { uniq, without } from "es-toolkit";
import type { DeviceDetails } from "@/data/socket";
import { AntInput } from "@/kit/controls/AntInput";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTag } from "@/kit/controls/AntTag";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { CoordinateInput } from "@/kit/controls/CoordinateInput";
import { searchByLabel } from "@/kit/controls/options";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { type DetailEdits, tagColour, tagNamesOf } from "./details";

interface Props {
  stored: DeviceDetails;
  edits: DetailEdits;
  isReadOnly: boolean;
  onChange(edit: DetailEdits): void;
  onCustomer(id: number): void;
}

const choice = (value: unknown, none: string, among: DeviceDetails["all_applications"]) => ({
  allowClear: true,
  showSearch: searchByLabel,
  value: Number(value) || 0,
  options: [
    { value: 0, label: none, disabled: true },
    ...(among ?? []).map(({ id, name }) => ({ value: Number(id), label: name })),
  ],
});

export function DetailsForm({ stored, edits, isReadOnly, onChange, onCustomer }: Props) {
  const { tags, ...values } = { ...stored, tags: tagNamesOf(stored), ...edits };
  const text = (key: "location_name" | "station_full_address") => ({
    value: values[key] ?? "",
    readOnly: isReadOnly,
    onChange: (event: ChangeEvent<{ value: string }>) => onChange({ [key]: event.target.value }),
  });
  const degrees = (key: "lat" | "long") => ({
    value: values[key],
    readOnly: isReadOnly,
    onChange: (typed: string) => onChange({ [key]: typed }),
  });
  return (
    <FieldGrid className="klvr-card">
      <Field label="Device Name">
        <AntInput {...text("location_name")} placeholder="Please enter device name" />
      </Field>
      <Field label="Application Name">
        <AntSelect
          {...choice(values.application_id, "Select Application", stored.all_applications)}
          placeholder="Please select application"
          disabled={isReadOnly}
          onChange={(application_id = 0) => onChange({ application_id })}
        />
      </Field>
      <Field label="Customer Name">
        <AntSelect
          {...choice(values.industry_id, "Select Customer", stored.all_industries)}
          placeholder="Please select Customer"
          disabled={isReadOnly}
          onChange={(industry_id = 0) => onCustomer(industry_id)}
        />
      </Field>
      <div>
        <Field label="Tags">
          <AntSelect
            mode="tags"
            disabled={isReadOnly}
            className="device-tag-choice"
            placeholder="Add Tags"
            notFoundContent="No Tags Found"
            maxTagCount={0}
            maxTagPlaceholder="Add Tags"
            value={tags}
            options={uniq((stored.all_tags ?? []).map(({ name }) => name)).map((value) => ({ value }))}
            onChange={(chosen: string[]) => onChange({ tags: chosen })}
          />
        </Field>
        <div className="device-tags">
          {tags.map((name, position) => (
            <AntTag
              key={name}
              closable={!isReadOnly}
              style={{ "--tag": tagColour(stored, name, position) } as CSSProperties}
              onClose={() => onChange({ tags: without(tags, name) })}
            >
              {name}
            </AntTag>
          ))}
        </div>
      </div>
      <Field label="Device Latitude">
        <CoordinateInput axis="latitude" {...degrees("lat")} placeholder="Please enter device latitude" />
      </Field>
      <Field label="Device Longitude">
        <CoordinateInput axis="longitude" {...degrees("long")} placeholder="Please enter device longitude" />
      </Field>
      <Field label="Location Full Address" isWide>
        <AntTextArea
          {...text("station_full_address")}
          autoSize={{ minRows: 4, maxRows: 4 }}
          placeholder="Please enter location full address"
        />
      </Field>
    </FieldGrid>
  );
}
