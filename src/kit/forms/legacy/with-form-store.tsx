import type { ComponentType } from "react";
import { Form, type FormInstance } from "antd";

/** What a screen reads and sets of its form: values, errors, touched fields, reset. */
export type FormStore = FormInstance<Record<string, unknown>>;

/**
 * Gives a screen a form store of its own, as the prop `form`. Its controls are bound to the
 * store by `FormField`.
 */
export const withFormStore = <Props extends { form: FormStore }>(Screen: ComponentType<Props>) =>
  function WithFormStore(props: Omit<Props, "form">) {
    const [form] = Form.useForm<Record<string, unknown>>();
    return (
      <Form form={form} component="div" layout="vertical" colon={false} requiredMark={false}>
        <Screen {...(props as Props)} form={form} />
      </Form>
    );
  };
