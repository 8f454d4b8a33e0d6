import { Form, type FormItemProps, Input, type InputProps } from "antd";
import { RepeatableList, type RepeatableProps } from "./RepeatableList";

interface Props extends RepeatableProps {
  rules?: FormItemProps["rules"];
  placeHolder?: string;
  inputClassName?: string;
  formItemPassProps?: FormItemProps;
  inputPassProps?: InputProps;
}

/** A list of texts. */
export const SingleRepeatableField = ({
  rules,
  placeHolder,
  inputClassName,
  formItemPassProps,
  inputPassProps,
  ...list
}: Props) => (
  <RepeatableList
    {...list}
    required={false}
    renderItem={({ key, ...item }) => (
      <Form.Item
        key={key}
        {...item}
        validateTrigger={["onChange", "onBlur"]}
        rules={rules}
        {...formItemPassProps}
        noStyle
      >
        <Input placeholder={placeHolder} className={inputClassName} {...inputPassProps} />
      </Form.Item>
    )}
  />
);
