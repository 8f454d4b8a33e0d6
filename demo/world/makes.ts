/** Makers of the world's things, by the value that stands in a thing's details. */
export const makeNames = {
  corvane: "Corvane",
  halden: "Halden Power",
  brookmere: "Brookmere",
  tarrow: "Tarrow & Sons",
  ferrant: "Ferrant Air",
  stellan: "Stellan Tanks",
  orlan: "Orlan",
  tessen: "Tessen",
  marrow: "Marrow Trucks",
  selkirk: "Selkirk Meters",
  norval: "Norval",
  aerlin: "Aerlin",
  ocula: "Ocula",
};
export type Make = keyof typeof makeNames;
