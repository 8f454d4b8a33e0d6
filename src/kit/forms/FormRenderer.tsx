import { Component } from "react";
import type { FormInstance } from "antd";
import { isEqual } from "es-toolkit";
import type { FormDescription, FormWidget } from "@/data/records/forms";
import { completionOf, emptyCompletion } from "./completion";
import {
  CurrentForm,
  type FormContext,
  type FormControllerProps,
  type FormEvents,
  type Settings,
} from "./context";
import { defaultConfigs, readDescription, replaceWidgets, type WidgetLevel, widgetsOf } from "./description";
import { namedHandler, namedOptions, quietly } from "./names";
import { choicesProp, jsonWidgetTree } from "./widgets";

interface Props extends FormControllerProps {
  form: FormInstance<Settings>;
}

const withoutEmpty = (_key: string, value: unknown) =>
  Array.isArray(value) ? value.filter((entry) => entry !== undefined) : value;

/** A copy in which dates are ISO 8601 texts, and nothing stands for what was left empty. */
const plainData = (values: Settings): Settings => JSON.parse(JSON.stringify(values, withoutEmpty));

/** What a drawing depends on. Callbacks are looked up when they are called. */
const drawnFrom = ["initialValues", "options", "namedHandlers", "namedValues"] as const;

interface State {
  formState: Settings;
}

/** Draws a description, anew when the form's state or what the page gives has changed. */
export class FormRenderer extends Component<Props, State> implements FormContext {
  private description = readDescription(this.props.json ?? defaultConfigs.json);
  override state: State = { formState: { ...this.description.Form.state } };
  readonly formRef = this.props.form;

  override componentDidMount() {
    const { onParamsChange, onFormInstanceInit, getFormContext } = this.props;
    const widgets = widgetsOf(this.description);
    // The choices that a page gives are widgets, too.
    const choices = widgets.flatMap(({ compo = "", props }) =>
      choicesProp.get(compo) === "children" ? namedOptions(props?.["fillOptionsKey"], this) : [],
    );
    onParamsChange?.(null, null, null, emptyCompletion([...widgets, ...choices]));
    onFormInstanceInit?.(this.formRef);
    getFormContext?.(this);
  }

  /** Many pages draw themselves anew at each key that is pressed here. */
  override shouldComponentUpdate(next: Props, { formState }: State) {
    return formState !== this.formState || drawnFrom.some((name) => next[name] !== this.props[name]);
  }

  get formState() {
    return this.state.formState;
  }

  setFormState = (keys: Settings) =>
    this.setState(({ formState }) => {
      const changed = { ...formState, ...keys };
      return isEqual(changed, formState) ? null : { formState: changed };
    });

  jsonModifier = (key: string, widget: FormWidget) => {
    this.description = replaceWidgets(this.description, key, widget) as FormDescription;
    this.forceUpdate();
    return this.description;
  };

  /** Runs what the description names for an event of the form. */
  private readonly runNamed = (event: keyof FormEvents, ...brought: unknown[]) =>
    namedHandler(this.description.Form.props?.[event], this)?.(...brought);

  readonly events: FormEvents = {
    onFinish: (fields) => {
      const values = plainData(fields);
      this.runNamed("onFinish", values);
      this.props.onCallback?.(null, values);
    },
    onFinishFailed: (errors) => {
      this.runNamed("onFinishFailed", errors);
      this.props.onCallback?.(errors, null);
    },
    onValuesChange: (changed, all, removedIndex) => {
      this.runNamed("onValuesChange", changed, all, removedIndex);
      quietly(() => {
        this.props.onValChange?.(changed, all);
        this.props.onParamsChange?.(changed, all, removedIndex);
      });
    },
    onFieldsChange: (changed, fields) => {
      this.runNamed("onFieldsChange", changed, fields);
      const completion = completionOf(fields, widgetsOf(this.description));
      this.props.onParamsChange?.(null, null, null, completion);
      this.props.percentageCompleted?.(completion);
    },
  };

  drawWidgets = (level: WidgetLevel) => jsonWidgetTree(level, this);

  override render() {
    return <CurrentForm value={this}>{this.drawWidgets(this.description)}</CurrentForm>;
  }
}
