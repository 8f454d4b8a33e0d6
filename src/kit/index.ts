/** What pages import as "@/kit". */
export * from "./component-kit-index";
