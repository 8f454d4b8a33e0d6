export { isEmailAddress, isEmailAddress as isValidEmailAddress } from "./email";
export { validateFileType } from "./file-type";
export { isInList, isLongList } from "./lists";
