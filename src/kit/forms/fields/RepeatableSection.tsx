import { useContext } from "react";
import { Form } from "antd";
import type { FormWidget } from "@/data/records/forms";
import { CurrentForm, type Settings } from "../context";
import { propsProcessor } from "../props-processor";
import { RepeatableList, type RepeatableProps } from "./RepeatableList";

interface Props extends RepeatableProps {
  /** The fields of one item. */
  componentArray: {
    props: { name: string; fieldKey?: string; formItemPassProps?: Settings };
    child: FormWidget;
  }[];
}

/** A group of fields that can be filled in several times. */
export function RepeatableSection({ componentArray, ...list }: Props) {
  const context = useContext(CurrentForm);
  return (
    <RepeatableList
      {...list}
      renderItem={(item) =>
        componentArray.map(({ props, child }) => (
          <Form.Item
            key={props.fieldKey ?? props.name}
            name={[item.name, props.name]}
            {...propsProcessor(props.formItemPassProps ?? {}, context)}
          >
            {context.drawWidgets({ [props.name]: child })}
          </Form.Item>
        ))
      }
      onRemove={(index) => {
        context.events.onValuesChange(null, null, index);
        context.props.onFieldDeletion?.(index);
      }}
    />
  );
}
