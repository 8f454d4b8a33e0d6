import { answerWithReports } from "../../framework/job";
import { tankDays } from "./tank-days";
import { tankFills } from "./tank-fills";
import { tankSnapshot } from "./tank-snapshot";
import { tankerDays } from "./tanker-days";
import { tankerFlows } from "./tanker-flows";

answerWithReports([tankDays, tankFills, tankSnapshot, tankerDays, tankerFlows]);
