import type { ComponentType } from "react";
import { Form, type FormInstance } from "antd";

export type FormStore = FormInstance<Record<string, unknown>>;

/** Gives a report's field a form store of its own, as the prop `form`. */
export const withFormStore = <Props extends { form: FormStore }>(Screen: ComponentType<Props>) =>
  function WithFormStore(props: Omit<Props, "form">) {
    const [form] = Form.useForm<Record<string, unknown>>();
    return (
      <Form form={form} component="div" layout="vertical" colon={false} requiredMark={false}>
        <Screen {...(props as Props)} form={form} />
      </Form>
    );
  };
