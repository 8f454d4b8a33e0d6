/** Somebody who can sign in to the demo platform. Every account has the same password. */
export interface Account {
  id: number;
  name: string;
  email: string;
  mobile_no: string;
  client_id: number;
  role_type: number;
  /** What the console and the README say about it. */
  shows: string;
  /** The store's riders sign in by one-time code only. */
  hasPassword?: boolean;
}

export const DEMO_PASSWORD = "kelvra-demo";

const rows: [email: string, name: string, client_id: number, role_type: number, shows: string][] = [
  ["owner", "Olive Hart", 1, 1, "the platform owner's staff (application 12)"],
  ["partner", "Paul Reyes", 1100, 1, "partner with rental and dashboards (application 17)"],
  ["rental", "Rita Lund", 1101, 1, "partner that only rents (application 17)"],
  ["plain", "Piet Moll", 1102, 1, "partner without dashboards (application 17)"],
  ["generators", "Gina Marsh", 3001, 1, "generators and fuel tanks (template 17)"],
  ["towers", "Tom Vale", 3002, 1, "generators of cell towers (template 19)"],
  ["tanks", "Tara Nunn", 3003, 1, "fuel tanks (template 21)"],
  ["mills", "Milo Fenn", 3004, 1, "generators, variant pages (template 24)"],
  ["single", "Sam Croft", 3005, 1, "a single generator, with a welcome page"],
  ["fleet2000", "Faye Orr", 3006, 1, "2,000 generators"],
  ["compressors", "Carl Dunn", 3007, 1, "compressors"],
  ["generic", "Gwen Abel", 3008, 1, "vehicles, meters, stations, cameras: things of any kind"],
  ["sites", "Sita Rao", 1381, 1, "several sites (client 1381)"],
  ["pellmora", "Pia Moss", 3010, 1, "air quality of the Pellmora brand (application 6)"],
  ["testdrive", "Theo Ward", 2149, 7, "test drives, delivery role (role 7)"],
  ["workorders", "Will Odell", 3008, 6, "work orders only (role 6)"],
  ["rider", "Rhea Pike", 3011, 1, "rider of the rental store (one-time code)"],
  ["dunmere", "Dora Quill", 1129, 1, "generators watched over days (client 1129), and a meter"],
  ["water", "Wim Tolle", 3013, 1, "water stations with flow meters and motors"],
  ["lean", "Lena Shaw", 3014, 1, "a lean plan, no remote rights, and sets that each lack something"],
  ["machines", "Max Irwin", 3015, 1, "electrical machines only"],
  ["plainswitch", "Priya Nair", 3016, 1, "generators with the plain switch (partner 1140)"],
  ["meterreadings", "Mona Reed", 3017, 1, "reports with meter readings (partner 1608)"],
  ["whitelabel", "Walt Lowe", 3018, 1, "generators under the partner's own brand"],
  ["air", "Ada Finch", 3031, 1, "air-quality stations only (application 6)"],
  ["flow", "Flo Baines", 3032, 1, "eleven flow meters"],
  ["dispensers", "Dev Harrow", 3040, 1, "fuel dispensers and their transactions"],
  ["beacons", "Bea Quinn", 3041, 1, "beacons and their runs"],
  ["showroom", "Sean Doyle", 2325, 1, "administrator of test drives, with their trips (client 2325)"],
  ["viewer", "Vera Lamb", 1100, 2, "a partner's user who may only view, except for orders"],
  ["installer", "Ivo Stern", 392, 1, "partner whose devices become things when assigned (client 392)"],
  ["manager", "Mara Holt", 1100, 2, "a partner's branch manager, with one territory and some user rights"],
  ["guest", "Gus Penn", 1100, 3, "a partner's user without any right"],
  ["storehub", "Hana Brook", 2067, 1, "the rental store's hub: orders, documents, assets"],
  ["renter", "Rami Saleh", 3012, 1, "a customer who rents generators"],
  ["drivemanager", "Dina Ross", 2149, 1, "manager of test drives (client 2149)"],
  ["salesrep", "Sunil Das", 2325, 7, "test drives with approval: sales representative (role 7)"],
  ["approver", "Anya Cole", 2325, 8, "test drives with approval: approver (role 8)"],
  ["drivedesk", "Desh Patel", 2325, 9, "test drives with approval: only looks (role 9)"],
  ["fuel", "Finn Oakes", 1804, 1, "partner that delivers fuel on work orders (client 1804)"],
];

/** Those that the console names. Everybody else who can sign in is in `users.ts`. */
export const accounts: Account[] = rows.map(([login, name, client_id, role_type, shows], i) => ({
  id: 501 + i,
  name,
  email: `${login}@demo.kelvra.example`,
  mobile_no: `+9190000000${String(i + 1).padStart(2, "0")}`,
  client_id,
  role_type,
  shows,
  hasPassword: login !== "rider",
}));
