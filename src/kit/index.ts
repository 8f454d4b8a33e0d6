/** What pages import as "@/kit". */
export * from "./componentKitIndex";
