import { type PropsWithChildren, useContext } from "react";
import { Form, type FormProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { CurrentForm, type Settings } from "./context";
import "./forms.css";

type Props = PropsWithChildren<Omit<FormProps<Settings>, "children">>;

/** The "Form" of a description: what it reports goes through the renderer. */
export function DescribedForm({ className, initialValues, ...settings }: Props) {
  const { props, formRef, events } = useContext(CurrentForm);
  return (
    <Form
      scrollToFirstError={{ block: "center", focus: true }}
      {...settings}
      {...events}
      form={formRef}
      className={classes("described-form", className)}
      initialValues={props.initialValues ?? initialValues}
    />
  );
}
