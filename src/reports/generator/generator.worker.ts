import { answerWithReports } from "../framework/job";
import { compressorDays, compressorRuns } from "./compressors";
import { generatorTrends } from "./critical";
import { generatorDays } from "./daily";
import { generatorFaults } from "./faults";
import { generatorFuelFills } from "./fuel-fills";
import { generatorLifetimes } from "./lifetime";
import { generatorParameters } from "./parameters";
import { generatorRuns } from "./runs";
import { thingSummaries } from "./summary";
import { generatorYesterday } from "./yesterday";

answerWithReports([
  compressorDays,
  compressorRuns,
  generatorRuns,
  generatorDays,
  generatorFaults,
  generatorFuelFills,
  generatorLifetimes,
  generatorParameters,
  generatorTrends,
  generatorYesterday,
  thingSummaries,
]);
