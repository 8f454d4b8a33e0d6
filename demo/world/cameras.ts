import { ThingCategoryId as Category } from "@/data/records";
import type { DemoCustomer } from "../customers";
import type { Made, Place } from "./asset";
import { numberThings } from "./ids";
import { positionReadings } from "./common-readings";
import { Instrument } from "./instrument";
import { measure } from "./readings";

/** The customer's camera that watches something else of its things. */
export const firstCameraOf = (customer: DemoCustomer) =>
  numberThings(customer).find(({ category }) => category === Category.ipCamera)?.id;

/** A camera measures nothing; it follows the station beside it. */
export const makeCamera = (place: Place): Made => ({
  details: () => ({ make: "ocula", model: "PTZ 4", thumbnail: `/media/cameras/${place.id}.svg` }),
  behaviour: measure(new Instrument(place), positionReadings<Instrument>()),
});
