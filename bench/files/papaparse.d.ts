// The types that are published for it bring Node's, and with them functions that web views lack.
declare module "papaparse" {
  const Papa: {
    unparse(rows: readonly (readonly unknown[])[], options?: { escapeFormulae?: boolean | RegExp }): string;
  };
  export default Papa;
}
