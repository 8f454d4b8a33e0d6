import { answerWithReports } from "../framework/job";
import { generatorStatus } from "./dg-status";
import { machineInfo } from "./machine-info";

answerWithReports([generatorStatus, machineInfo]);
