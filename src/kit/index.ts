/** What others import as "@/kit". */
export * from "./component-kit-index";
