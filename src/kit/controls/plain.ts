/**
 * The control kit's own controls, as they are: for where the `Ant…` neighbour looks or starts otherwise
 * than a page wants. A button is the same in both. What the application depends on is missing here:
 * drawers and dialogs that close by Back, number fields that take a comma, tables, dates.
 */
export {
  Alert,
  Avatar,
  Button,
  Checkbox,
  Collapse,
  Form,
  Input,
  Pagination,
  Progress,
  Radio,
  Segmented,
  Space,
  Spin,
  Steps,
  Switch,
  Tabs,
  Tag,
  Tooltip,
  TreeSelect,
  Upload,
} from "antd";
export { Select } from "./Select";
export type { InputProps, SelectProps, TableProps } from "antd";
