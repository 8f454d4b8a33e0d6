/*
 * Worker entry of the meter reports: a builder has to be in this list for the worker to answer
 * with it.
 */
import { answerWithReports } from "../../framework/job";
import { supplyAvailability } from "./availability";
import { machineDays, meterDays } from "./energy-days";
import { flowDays } from "./flow-days";

answerWithReports([supplyAvailability, machineDays, meterDays, flowDays]);
