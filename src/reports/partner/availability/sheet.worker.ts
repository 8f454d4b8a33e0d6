import { answerWith } from "@/data/backyard/answer-with";
import { spreadsheetFile } from "@/kit/files/spreadsheet";
import { type SheetInput, sheetOf } from "./sheet";

export const sheetJob = (input: SheetInput) => spreadsheetFile(sheetOf(input), "Data Availability");

answerWith(sheetJob);
