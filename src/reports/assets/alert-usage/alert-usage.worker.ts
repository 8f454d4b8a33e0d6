import { answerWithReports } from "../../framework/job";
import { customersAlertUsage } from "./customers-usage";
import { thingsAlertUsage } from "./things-usage";

answerWithReports([customersAlertUsage, thingsAlertUsage]);
