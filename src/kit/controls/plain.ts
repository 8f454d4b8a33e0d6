/**
 * The control kit's own controls, as they are: without the looks, defaults and names of their `Ant…`
 * neighbours. What the application depends on is missing here: drawers that close by Back, number fields
 * that take a comma, tables, dates.
 */
export {
  Alert,
  Avatar,
  Button,
  Checkbox,
  Collapse,
  Form,
  Input,
  Modal,
  Pagination,
  Progress,
  Radio,
  Segmented,
  Select,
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
export type { InputProps, SelectProps, TableProps } from "antd";
