/*
 * Holds the scheduled reports that the demo starts with and hands out ids for further ones. The
 * list lives in memory only, so a restart brings back these entries and the same numbering.
 */
import type { ScheduledReportSettings } from "@/data/records";
import { DAY, dayOf, HOUR, startOfDay } from "./world/calendar";
import { startedAt } from "./world/clock";

/** A report that the platform would mail; the demo only keeps it. */
export interface DemoSchedule extends ScheduledReportSettings {
  id: number;
  /** Whose list it stands in. */
  customer_id: number;
  status: 1 | 2;
}

const zone = "Asia/Kolkata";
/**
 * The start of the day twenty days before `startedAt`, plus nine and a half hours: 09:30 in the
 * zone, which has no clock changes to shift it.
 */
const start_date = startOfDay(zone, dayOf(zone, startedAt - 20 * DAY)) + 9.5 * HOUR;
/**
 * One array shared by three of the schedules: replace it in a schedule rather than changing it in
 * place, or the others change too.
 */
const things = [30_010_001, 30_010_002, 30_010_003];

/**
 * The owner of a list and the owner of the things may differ: the third entry stands in the list
 * of 1100 but names 3001 as the client of its things.
 */
export const schedules: DemoSchedule[] = [
  {
    id: 1,
    customer_id: 3001,
    things_client_id: 3001,
    report_type: "DG Daily Report",
    name: "Morning round",
    frequency: "2",
    start_date,
    status: 1,
    additional_data: { duration: "yesterday", format: "pdf", things, user_ids: [3_001_001], recipients: [] },
  },
  {
    id: 2,
    customer_id: 3001,
    things_client_id: 3001,
    report_type: "DG Fault Report",
    frequency: "7",
    start_date,
    status: 2,
    additional_data: { duration: "last_week", format: "pdf", things, user_ids: [3_001_001], recipients: [] },
  },
  {
    id: 3,
    customer_id: 1100,
    things_client_id: 3001,
    report_type: "DG Run Report",
    name: "Millbrook billing",
    frequency: "7",
    start_date,
    status: 1,
    additional_data: { duration: "last_week", format: "xls", things, user_ids: [1_100_001], recipients: [] },
  },
  {
    id: 4,
    customer_id: 1,
    things_client_id: 1,
    report_type: "Data Availability Report",
    name: "Northfield generators",
    frequency: "2",
    start_date,
    status: 1,
    additional_data: {
      duration: "last_7_days",
      format: "xls",
      thing_category: 18,
      partner_id: 1100,
      things: [],
      user_ids: [1001],
      recipients: [],
    },
  },
];

/**
 * Works because the ids above run from 1 without gaps: with four entries the first new id is 5.
 */
let lastId = schedules.length;
export const newScheduleId = () => ++lastId;
