import type { Ref } from "react";
import { Form } from "antd";
import { PartGuard } from "@/kit/feedback/PartGuard";
import type { FormControllerProps, Settings } from "./context";
import { FormRenderer } from "./FormRenderer";

interface Props extends FormControllerProps {
  ref?: Ref<FormRenderer>;
}

/**
 * A form whose fields are decided at run time: drawn from a description that a page or the
 * platform has written.
 */
export function FormController({ ref, ...given }: Props) {
  const [form] = Form.useForm<Settings>();
  return (
    <PartGuard name="The form">
      <FormRenderer {...given} form={form} ref={ref} />
    </PartGuard>
  );
}
