/*
 * The asset dashboard of monitoring/ takes this, and air-quality/ takes much from monitoring/:
 * nothing that is exported here may import from there, or the two rooms form a circle.
 */
export { FlowMeterDashboard } from "./flow-meters/FlowMeterDashboard";
