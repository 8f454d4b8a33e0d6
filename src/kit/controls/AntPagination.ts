import { Pagination } from "antd";

export const AntPagination = Pagination;
