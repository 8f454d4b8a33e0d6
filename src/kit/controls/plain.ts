/**
 * The control kit's own controls, as they are: for where the `Ant…` neighbour looks or starts otherwise than
 * a page wants, or where there is none. What the application depends on is missing here: drawers and dialogs
 * that close by Back, number fields that take a comma, tables, dates.
 */
export { Avatar, Checkbox, Form, Input, Radio, Space, Spin, Upload } from "antd";
export { Select } from "./Select";
export { TreeSelect } from "./TreeSelect";
export type { InputProps, SelectProps, TableProps } from "antd";
