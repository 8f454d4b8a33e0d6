import { answerWith } from "@/data/backyard/answerWith";
import { shapeReport } from "./shapeReport";

answerWith(shapeReport);
