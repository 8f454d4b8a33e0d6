export { RealTimeBody } from "./RealTimeBody";
