import { answerWith } from "@/data/backyard/answer-with";
import { tripsJob } from "./job";

answerWith(tripsJob);
