/** For tests: one of a thing's parameters, as the platform lists it. */
export const reading = (key: string, name: string, value: number, unit = "") => ({ key, name, value, unit });
