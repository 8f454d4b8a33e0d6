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

/** A camera measures nothing; it follows the station beside it. Some send a still only. */
export const makeCamera = (place: Place): Made => ({
  details: () => ({
    make: "ocula",
    model: "PTZ 4",
    thumbnail: `/media/cameras/${place.id}.svg`,
    ...(place.index % 2 ? {} : { stream_url: `rtsp://cameras.demo.kelvra.example/${place.id}` }),
  }),
  behaviour: measure(new Instrument(place), positionReadings<Instrument>()),
});
