import { Pagination } from "antd";
import { kitControl } from "./kit-control";

export const AntPagination = kitControl(Pagination);
