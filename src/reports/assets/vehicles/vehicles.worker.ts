import { answerWithReports } from "../../framework/job";
import { vehicleDays } from "./vehicle-days";

answerWithReports([vehicleDays]);
