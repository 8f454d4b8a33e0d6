import { viewerOf } from "@/data/access";
import type { AccessState } from "../access/state";
import { menuData, type Menus } from "./menu";
import { setKelvraXMenuGenerate } from "./owner";
import { partnerEntries } from "./partner";

/** The menus of the platform's owner and of its partners. */
export function iotAccessMenuUpdate(access: AccessState): Menus {
  if (viewerOf(access).side === "owner") {
    const side = setKelvraXMenuGenerate(access);
    const phone = setKelvraXMenuGenerate(access, "mobile");
    return { head_side_object_data: menuData(access, side, phone), app_name: "kelvra-x" };
  }
  const { side, phone } = partnerEntries(access);
  return { head_side_object_data: menuData(access, side, phone), app_name: "iot-platform" };
}
