import { CustomerSpecificIds } from "@/data/access";
import { type Device, ThingCategoryId as Category } from "@/data/records";

const words = (text: string) => text.trim().split(/\s+/);

const units = words(`
    ppm mg/Nm3 μg/Nm3 % m/s mm Wh V A Hz Watt μg/m3 mg/m3 mg/l m3/hr pH Bar kwh degree ppb mBar mmHg
    mmwc mmH2O °C hpa mVolt vpm w/m2 mph l m3 l/hr Nm3/h m ft /L dB(A) mW/cm2 lux km/h inch cm mt °F atm
    /m3 /ft3
  `);

/** A sensor's value is its place in this list. */
const fuelSensors = [
  "None",
  "Analog (0-10V)",
  "Sozi RS232",
  "Capvel Modbus",
  "Holykel Modbus",
  "Analog (0-10V) Cylindrical",
  "Holykel Modbus Cylindrical",
  "Escort TD-150",
  "DLC1001",
  "Sozi (RS485)",
  "SAM FUEL RS485",
  "ITALON RS485",
  "MECHATRONICS RS485",
];

type Options = { value: string; label: string }[];

export const thingFormOptions = {
  data_units: units.map((unit) => ({ value: unit, label: unit })),
  data_handling: [
    { value: "disabled", label: "Disabled" },
    { value: "prev_value", label: "Send Previous Value" },
    { value: "nan", label: "Send NAN" },
    { value: "0", label: "Send Zero Value" },
    { value: "last_hr_avg", label: "Last Hour Average Value" },
    { value: "range_min", label: "Send Min Value" },
    { value: "range_max", label: "Send Max Value" },
    { value: "range_min_max", label: "Send Min/Max Value" },
  ],
  /** By category. A system template whose key is one of these values sets that sensor up. */
  fuel_sensors: {
    [Category.generator]: fuelSensors.map((name, index) => ({
      value: String(index),
      label: `${name} [Fuel Sensor]`,
    })),
  } as Partial<Record<number, Options>>,
  /** By category: chosen together with the device. */
  default_system_template: { [Category.vehicle]: 143 } as Partial<Record<number, number>>,
  /** Parameters that can't be read without another one. */
  derived_params: { fuel_level: "fuel", fuel_volt: "fuel" } as Partial<Record<string, string>>,
};

/** Device types of which only some models know their position. */
const gpsModels: Partial<Record<number, string[]>> = { 1: ["9411", "9412"], 60: ["9512", "9512G", "9513G"] };

export function getDeviceGpsStatus(device?: Pick<Device, "type_id" | "product_model">): boolean {
  const models = gpsModels[Number(device?.type_id)];
  return !models || !device?.product_model || models.includes(String(device.product_model));
}

/** What one partner's customers start with, where no template is chosen. */
export const vendorDefaultParams = {
  vendor_id: CustomerSpecificIds.variantVendor as number,
  general: words(`
    au_m_stat vbat mc_st rpm temp press fuel rnhr load_percentage volt gvol_r gvol_y gvol_b volt_p
    gvol_ry gvol_yb gvol_br watt gpow_r gpow_y gpow_b apow gapow_r gapow_y gapow_b rpow grpow_r grpow_y
    grpow_b pf gpf_r gpf_y gpf_b enrg ga_energy gr_energy hz curr cur_ir cur_iy cur_ib mvol mvol_r
    mvol_y mvol_b mvol_ry mvol_yb mvol_br mvolt_p mfreq
  `),
  fault: words(`
    debug_f_fuel_trip debug_f_llop_trip debug_f_hwt_trip debug_f_charge debug_f_bath_t debug_f_batl_t
    debug_f_osp_t debug_f_usp_t debug_f_fuel_w debug_f_llop_w debug_f_hwt_w debug_f_ch_w debug_f_bath_w
    debug_f_batl_w debug_f_osp_w debug_f_usp_w debug_f_llop_open debug_f_hwt_open debug_f_fuel_open
    debug_f_rwl debug_f_rwl_w debug_f_oil_lev debug_f_oil_temp debug_f_fuel_op_w debug_f_llop_op_w
    debug_f_hwt_op_w debug_f_over_volt debug_f_under_volt debug_f_uvolt_t debug_f_ovolt_t
    debug_f_gen_ovl debug_f_gen_ovl_fre debug_f_gen_und_fre debug_f_o_volt_w debug_f_u_volt_w
    debug_f_uvolt_w debug_f_ovolt_w debug_f_ovl_w debug_f_ofre_w debug_f_ufre_w debug_f_cur_unb
    debug_f_oload_t debug_f_oload_w debug_f_fa_to_start debug_f_fa_to_stop debug_f_emergency
    debug_f_ecu_fail_t debug_f_ecu_fail_w debug_f_ecu_dfail_w debug_f_ecu_dfail_t
  `),
};
