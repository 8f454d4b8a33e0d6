import { lazy } from "react";

export const AssetList = lazy(async () => ({ default: (await import("./assets/AssetList")).AssetList }));
