import { startCase } from "es-toolkit";
import { CustomerSpecificIds, type TextLookup } from "@/data/access";

/** Keys that read as they are written: first_name is "First Name". */
const plainKeys = `
  all_missions configured running success failure Configured Running Success Failure search_mission mission_name
  created_date start_date end_date assigned_to loggers logger add_new_mission status reports edit delete details
  new_mission active_status search_logger add_loggers recording_rate information add_user max_users name role reports_to
  action note other select_sender select_operator select_receiver add_other_recipients alerts type medium sender
  operator receiver access_denied create_date contact_no whatsapp_no mission_details devices_summary settings result
  edit_mission ignore_first ignore_last tamper tilt drop violations violation statistics summary_graph device_details
  date time temperature humidity pressure add_new_user edit_user contact whatsapp first_name last_name designation submit
  cancel roles user_management dashboard change_password preferences logout new_role edit_role role_name description
  access master_access no_data_available view close timezone language change_preferences activate deactivate
  generate_report format print download email start end mission_start mission_end removed blocked yes no
  customized_reports notifications alert_management alert_template product_inventory projects clients purchase_orders
  firmware customers devices things_configuration things users app_config report_template detailed_view panel_view
  list_view real_time`;

const texts = {
  mission_created: "Mission created between",
  of: "of",
  items: "items",
  last_data_rcv_time: "Last Data Received Time",
  max_mission_dur: "Maximum Mission Duration (Minutes)",
  please_eneter_a_mission_name: "Please enter a mission name",
  select_alert_type: "Select alert type",
  select_logger: "Select logger",
  please_select_user: "Please select user",
  please_enter_recording_rate: "Please enter recording rate",
  please_select_a_logger: "Please select a logger",
  please_enter_max_mission_dur: "Please enter maximum mission duration",
  please_enter_note: "Please enter note",
  please_enter_item_count: "Please enter item count",
  please_enter_name: "Please enter name",
  please_enter_email: "Please enter email",
  please_enter_phno: "Please enter phone no",
  please_enter_first_name: "Please enter first name",
  please_enter_last_name: "Please enter last name",
  please_enter_designaton: "Please enter designation",
  please_select_operator: "Please select operator",
  please_select_receiver: "Please select receiver",
  please_select_sender: "Please select sender",
  select_recipients: "Select Recipient",
  please_select_recipients: "Please select recipient",
  see_full_report: "See full report",
  report_not_available: "Report not available",
  open_mission_edit: "Open mission edit",
  edit_not_available: "Edit not available",
  open_deails: "Open details",
  sl_no: "Serial No",
  last_data_rcvd_time: "Last Data Received Time",
  access_to_logger_denied: "Access to loggers denied",
  mission_data_not_available: "Mission Data not available",
  sample_rate: "Sample rate",
  reading_number: "Readings number",
  first_reading_at: "First reading at",
  last_reading_at: "Last reading at",
  min_temp: "Minimum Temperature",
  max_temp: "Maximum Temperature",
  mkt_maximum: "MKT Maximum",
  mkt_minimum: "MKT Minimum",
  mkt_activation_energy: "MKT Activation Energy",
  max_tilt: "Maximum Tilt",
  max_drop_acceleration: "Maximum Drop Acceleration",
  threshold: "Thresholds",
  avg_temp: "Average Temperature",
  mkt_temp: "MKT Temperature",
  min_humidity: "Minimum Humidity",
  max_humidity: "Maximum Humidity",
  avg_humidity: "Average Humidity",
  min_pressure: "Minimum Pressure",
  max_pressure: "Maximum Pressure",
  avg_pressure: "Average Pressure",
  created_by: "Created by",
  on: "on",
  add_new_role: "Add new Role",
  please_enter_role_name: "Please enter role name",
  please_enter_role_description: "Please enter role description",
  no_description: "No description",
  add_edit_mission_to_user: "Add, Edit Missions & Assign them to other users.",
  perform_assgned_missions_access_their_data: "Perform assigned missions & access their data.",
  do_you_want_to_delete: "Do you want to delete ?",
  create_edit_delete_user: "Create, edit, delete users.",
  create_edit_delete_user_roles: "Create, edit, delete user roles.",
  create_edit_misions: "Create, edit missions.",
  create_edit_delete_user_and_user_roles: "Create, edit, delete users and user roles",
  temp_unit: "Temperature Unit",
  after_preference_modal_change: "After changing the preferences the application will reload.",
  device_mac_id: "Device MAC ID",
  confirm_delete_msg: "Do you want to delete ?",
  ok: "OK",
  no_graph_data: "No Chart Data to Show",
  sim_card: "SIM Card",
  package_shipment: "Package & Shipment",
  dg_sets: "DG sets",
  reset_color: "Reset Colors",
  color_pref_head: "Parameter Color in Graph :",
  inr: "₹",
  usd: "$",
  aed: "AED",
  zipparo_vendor_id: CustomerSpecificIds.storeVendor,
  testdrive_vendor_id: CustomerSpecificIds.testDriveVendors,
};

const table = new Map<string, unknown>([
  ...plainKeys
    .trim()
    .split(/\s+/)
    .map((key) => [key, startCase(key)] as const),
  ...Object.entries(texts),
]);

/** The text that the application shows for a key, or the key itself; two keys stand for ids of vendors. */
export const t = ((key = "") => table.get(key) ?? key) as TextLookup;
