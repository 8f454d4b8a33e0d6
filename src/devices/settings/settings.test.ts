import { describe, expect, test } from "vitest";
import type { CalibrationSet, DeviceDetails } from "@/data/socket";
import { changedSet, isCalibrationValue, isEchoOf } from "./calibration/calibrations";
import { firstRecordOf, freeSensors } from "./calibration/sensors";
import { isValidPacket, mergedQueue, previewOf, receiptText } from "./commands/packets";
import { configurationsOf, intervalProblem, sectionsFor } from "./communication/fields";
import { editableOf, recordOf, tagColour } from "./configuration/details";
import { changesTo, holdsEdits } from "@/data/edits";

describe("communication", () => {
  const stored = { fs_port: 7100, wifi_pass: "secret", data_transmission_interval: 60, apn: "iot" };

  test("only what was changed differs from the stored settings, which go back in their order", () => {
    const saved = configurationsOf(stored, { fs_port: "7200", data_transmission_interval: "60" });
    expect(JSON.stringify(saved)).toBe(
      '{"data_transmission_interval":60,"wifi_pass":"secret","fs_port":"7200","apn":"iot"}',
    );
  });

  test("what was typed back to its stored value is no edit, and hides nothing that others save", () => {
    const edits = changesTo<object>(stored, { data_transmission_interval: "60", fs_port: "7200" });
    expect({ ...stored, data_transmission_interval: 900, ...edits }).toMatchObject({
      data_transmission_interval: 900,
      fs_port: "7200",
    });
  });

  test("settings that lack an edit are not the answer to its save", () => {
    expect(holdsEdits<object>(stored, { fs_port: "7100", ss_ip: "" })).toBe(true);
    expect(holdsEdits<object>(stored, { fs_port: "7200" })).toBe(false);
  });

  test("an interval is a number or empty, an address anything", () => {
    const problems = ["60", " 900 ", "5 min", "0", "-60", "1.5", ""].map((typed) =>
      Boolean(intervalProblem("data_sampling_interval", typed)),
    );
    expect(problems).toEqual([false, false, true, false, true, false, false]);
    expect(intervalProblem("fs_ip", "5 min")).toBe(false);
  });

  test("a device without modems or stored settings gets its first ones", () => {
    expect(sectionsFor(null as never).map(({ title }) => title)).toEqual(["General Configurations"]);
    expect(configurationsOf(null as never, { fs_port: "7200" })).toEqual({ fs_port: "7200" });
  });

  test("a modem's section needs that modem", () => {
    expect(sectionsFor(["1", "3"]).map(({ title }) => title)).toEqual(["General Configurations", "Ethernet"]);
  });
});

describe("configuration", () => {
  const carried = {
    device_id: 7,
    station_id: 9,
    device_auth_token: "key",
    location_id: 3,
    location_name: "Boiler",
    location_type: 1,
    city_id: 4,
    lat: 18.5,
    long: 73.8,
    device_mac_id: "aa:bb",
    station_full_address: "Gate 4",
    device_qr_code: "KQ7",
    device_firmware_version: "2.1.0",
    iot_board_qr_code: "B1",
    iot_board_version: "1.1.0",
    shield_qr_code: "S1",
    sensor_board_qr_code: "N1",
    sensor_board_version: "1.2.0",
    sensor_no: "5",
    sim_operator: "Airline",
    sim_sl_no: "8991",
    sim_mobile_no: "900",
    sim_type: "m2m",
    device_archive_status: 0,
    connectivity_gprs: 1,
    connectivity_wifi: 0,
    connectivity_ethernet: 1,
    publicly_accessible: 1,
    enable_data_push: 1,
  };
  const stored: DeviceDetails = {
    ...carried,
    application_id: "",
    industry_id: 3001,
    shield_version: "",
    selected_groups: [1, 5, 1],
    all_groups: { 1: "North" },
    tag_ids: [17, 99],
    all_tags: [{ id: 17, name: "Roof" }],
    connection_status: "online",
  };

  test("an untouched record goes back whole, without the lists to choose from", () => {
    expect(recordOf(stored, {})).toEqual({
      ...carried,
      application_id: 0,
      industry_id: 3001,
      shield_version: "1.0.0",
      selected_groups: [1],
      new_tags: [],
      existing_tags: [17],
    });
  });

  test("a choice that was taken back is no edit, also where nothing or a tag was chosen", () => {
    const edits = { application_id: 0, industry_id: 3001, tags: ["Roof"], lat: "18.5" };
    expect(changesTo(editableOf(stored), edits)).toEqual({});
  });

  test("a cleared customer is 0, and a tag is known only by its exact name", () => {
    expect(recordOf(stored, { industry_id: undefined, tags: ["roof", "Roof"] })).toMatchObject({
      industry_id: 0,
      new_tags: ["roof"],
      existing_tags: [17],
    });
    // The last tag can be taken away, too.
    expect(recordOf(stored, { tags: [] })).toMatchObject({ new_tags: [], existing_tags: [] });
    const all_tags = [{ id: 3, name: "Roof" }, ...stored.all_tags!];
    expect(recordOf({ ...stored, all_tags }, {}).existing_tags).toEqual([17]);
    expect([tagColour(stored, "Roof", 0), tagColour(stored, "New", 2)]).toEqual(["#07adb1", "#a44a9c"]);
  });
});

describe("calibration", () => {
  const stored: CalibrationSet = {
    calibrations: { pm1: { offset: "1" }, odd: { gain: "2" }, co2: { offset: "3" } },
    data_sending_configs: { pm1: "on", co2: "on" },
  };

  test.each([
    [true, ["12", " 3.5 ", "-.5", "+5", "1e3", "0x1A"]],
    [false, ["", " ", ".5", "5.", "1.2.3", "1,5", "abc", "Infinity", undefined]],
  ])("values that pass: %s", (passes, values) => {
    expect(values.filter((value) => isCalibrationValue(value) !== passes)).toEqual([]);
  });

  test("a change leaves the other parameters, their order and their flags alone", () => {
    const added = changedSet(stored, { key: "o2", record: firstRecordOf("o2") });
    expect(added.calibrations).toEqual({
      ...stored.calibrations,
      o2: { sen_id: "9", offset: "0", multiplier: "1.0", o2_v1: "1.0" },
    });
    expect(added.data_sending_configs).toEqual({ pm1: "on", odd: "off", co2: "on", o2: "on" });
    const edited = changedSet(stored, { key: "odd", record: { gain: "4" } });
    expect(Object.entries(edited.data_sending_configs).flat().join()).toBe("pm1,on,odd,off,co2,on");
    expect(changedSet(stored, { key: "pm1" }).data_sending_configs).toEqual({ odd: "off", co2: "on" });
  });

  test("what somebody else has set of the same parameter since it was shown stays", () => {
    const seen = { calibrations: { odd: { gain: "1", zero: "0" } } };
    const now = { calibrations: { odd: { gain: "2", zero: "0" } } };
    const change = { key: "odd", record: { gain: "1", zero: "7" } };
    expect(changedSet(now, change, seen).calibrations).toEqual({ odd: { gain: "2", zero: "7" } });
  });

  test("the former set is no answer to an edit or a deletion", () => {
    for (const record of [undefined, { offset: "9" }]) {
      const sent = changedSet(stored, { key: "pm1", record });
      expect([isEchoOf(sent, stored), isEchoOf(sent, sent)]).toEqual([false, true]);
    }
  });

  test("each sensor has its own number in the device's firmware, or none", () => {
    const numbers = freeSensors([]).map(({ value }) => `${value} ${firstRecordOf(value)["sen_id"]}`);
    expect(numbers.filter((text) => !text.endsWith(" -1")).join(", ")).toBe(
      "pm1 13, pm2.5 14, pm10 15, no 6, no2 4, so2 3, o2 9, o3 5, co 7, co2 8, nh3 21, temperature 1, " +
        "humidity 2, noise 10, rain 18, uv 11, wspeed 16, wdir 17, press 12, us_mb 19, cur 20, us_hc04 22",
    );
  });

  test("a parameter that the device has is not offered again", () => {
    expect(freeSensors(["pm1"])[0].value).toBe("pm2.5");
  });
});

describe("custom commands", () => {
  test.each([
    ['{"a":1}', true, '{"a":1}'],
    ["null", true, "{}"],
    ["5", true, "5"],
    ["{a", false, "{}"],
  ])("the packet %s", (text, isValid, shown) => {
    expect(isValidPacket(text)).toBe(isValid);
    expect(previewOf(0, text)).toBe(`{"type":"config","message":${shown},"message_id":"...number"}`);
  });

  test("a receipt changes its entry, and the latest stands first", () => {
    const entry = (id: number, sent_at: number, received_at = 0) => ({
      id,
      message: "1",
      sent_at,
      received_at,
    });
    const queue = mergedQueue(
      [entry(1, 300), entry(2, 100)],
      [
        entry(3, 200),
        // The news holds only the time, and the service may write a number as text.
        { id: "2", received_at: 150 } as never,
      ],
    );
    expect(queue).toEqual([entry(1, 300), entry(3, 200), entry(2, 100, 150)]);
  });

  test("today begins at the staff's midnight", () => {
    const midnight = Date.UTC(2026, 0, 9, 18, 30) / 1000;
    expect(receiptText(midnight + 60, midnight + 600)).toBe("Today, 00:01");
    expect(receiptText(midnight - 60, midnight + 600)).toBe("09 Jan 2026");
  });
});
