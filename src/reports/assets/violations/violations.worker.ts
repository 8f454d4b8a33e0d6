import { answerWithReports } from "../../framework/job";
import { violations } from "./violations";

answerWithReports([violations]);
