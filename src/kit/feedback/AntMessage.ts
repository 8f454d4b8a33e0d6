export { AntMessage } from "@/data/toast";
