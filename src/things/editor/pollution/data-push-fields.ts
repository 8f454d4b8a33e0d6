/** A field's name, its label, and whether it is a secret, or one that comes as a key file. */
export type BoardField = [name: string, label: string, kind?: "secret" | "key"];

export const spcb_data_push_medium = [
  { value: "0", label: "Server" },
  { value: "1", label: "Device" },
];

export const spcb_protocol_list = [
  { value: "0", label: "Disabled" },
  { value: "1", label: "REST API" },
  { value: "2", label: "Orissa ISO - 7168 API" },
  { value: "3", label: "Assam PCB" },
  { value: "5", label: "Haryana (REST)" },
  { value: "8", label: "Punjab (REST)" },
  { value: "9", label: "Rajasthan (CSV)" },
];

export const wrd_data_push_medium = [{ value: "1", label: "Device" }];
export const wrd_protocols = [{ value: "1", label: "Odisha NIC" }];

export const boardFields: BoardField[] = [
  ["station_name", "Station Name"],
  ["station_long_name", "Station Long Name"],
  ["station_id", "Station ID"],
  ["industry_id", "Industry ID"],
  ["organization_id", "Organization ID"],
  ["site_id", "Site ID"],
  ["aes_encryption_key", "AES Encryption Key", "secret"],
  ["data_push_token", "Data Push Token", "secret"],
  ["site_private_key", "Site Private Key", "key"],
  ["site_public_key", "Site Public Key", "key"],
  ["server_public_key", "Server Public Key", "key"],
];

const longName: BoardField = ["long_name", "Long Name"];

const byProtocol: Partial<Record<string, BoardField[]>> = {
  2: [["parameter_id", "Parameter ID"], longName],
  9: [["id", "Parameter ID"], longName, ["unit_id", "Unit ID"]],
};

/** What a state's board wants to know of each parameter. */
export const parameterFieldsOf = (server_type: unknown): BoardField[] => [
  ["analyzer_id", "Analyzer ID"],
  ...(byProtocol[String(server_type)] ?? []),
];

export const isKeyFile = ({ name }: File) => /\.(pem|ppk|txt)/.test(name);
