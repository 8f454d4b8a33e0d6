import { settings } from "@/data/settings";
import { Input } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import { type ChosenLocation, LocationPicker, validateLocation } from "@/kit/maps/LocationPicker";

const [latitude, longitude] = settings.RENTAL_MAP_CENTRE;
const center = validateLocation({ latitude, longitude });

interface Props {
  allFields: ChosenLocation;
  /** Gets only what has changed. */
  setLocation(change: ChosenLocation): void;
}

export const RentalLocationPicker = ({ allFields, setLocation }: Props) => (
  <div className="order-field">
    <Field label="Site Address">
      <Input.TextArea
        autoSize={{ minRows: 2 }}
        placeholder="Address"
        value={allFields.address}
        onChange={({ target }) => setLocation({ address: target.value })}
      />
    </Field>
    <div>
      <LocationPicker
        {...allFields}
        buttonOnly
        keepsPending
        okText="Select"
        placeholder="Search Places"
        start={center && { center, zoom: 11 }}
        tapZoom={17}
        setLocation={setLocation}
      />
    </div>
  </div>
);
