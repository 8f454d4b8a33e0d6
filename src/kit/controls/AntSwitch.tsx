import { Switch, type SwitchProps } from "antd";
import { classes } from "./classes";

/** While it is `loading` it takes no presses, but keeps the focus of who pressed it by keyboard. */
export const AntSwitch = ({ loading, ...props }: SwitchProps) =>
  loading ? (
    <Switch
      {...props}
      className={classes(props.className, "ant-switch-loading")}
      disabled={false}
      onChange={undefined}
      aria-busy
      aria-disabled
    />
  ) : (
    <Switch {...props} />
  );
