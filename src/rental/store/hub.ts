import { settings } from "@/data/settings";

const [lat, lng] = settings.STORE_HUB_POSITION.split(",");

/** Every ride begins and ends here. */
export const storeHub = { city: settings.STORE_CITY, name: settings.STORE_HUB_NAME, lat, lng };
