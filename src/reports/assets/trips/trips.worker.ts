import { answerWithReports } from "../../framework/job";
import { machineTrips } from "./machine-trips";
import { vehicleTrips } from "./vehicle-trips";

answerWithReports([machineTrips, vehicleTrips]);
