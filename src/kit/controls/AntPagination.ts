import { Pagination } from "antd";
import { kitControl } from "./kitControl";

export const AntPagination = kitControl(Pagination);
