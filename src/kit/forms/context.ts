import { createContext, type ReactNode } from "react";
import type { FormInstance, FormProps } from "antd";
import type { FormDescription, FormWidget } from "@/data/records/forms";
import type { FormCompletion } from "./completion";

export type Settings = Record<string, unknown>;

/** Called with the renderer, then with what the event brings. */
export type FormHandler = (context: FormContext, ...event: never[]) => unknown;

/** Called at each drawing, with the settings that name it. */
export type FormValue = (context: FormContext, settings: Settings) => unknown;

export interface FormControllerProps {
  /** Read once, when the form is created. */
  json?: string | FormDescription;
  /** By field; dates in Unix seconds. They replace those of the description. */
  initialValues?: Settings;
  /** Choices that the description asks for by `fillOptionsKey`. */
  options?: Record<string, object[]>;
  /** The submitted values, or else what is wrong with them. */
  onCallback?: (errors: unknown, values: Settings | null) => void;
  /**
   * (changed, all) on every change of a value, (null, null, index) when an item of a repeatable
   * section is removed, (null, null, null, completion) at first and on every change of a field.
   */
  onParamsChange?: (
    changed: Settings | null,
    all: Settings | null,
    removedIndex?: number | null,
    completion?: FormCompletion,
  ) => void;
  onValChange?: (changed: Settings | null, all: Settings | null) => void;
  percentageCompleted?: (completion: FormCompletion) => void;
  onFieldDeletion?: (index: number) => void;
  onCancel?: () => void;
  onFormInstanceInit?: (form: FormInstance<Settings>) => void;
  getFormContext?: (context: FormContext) => void;
  /** What descriptions may name as a handler, and as a computed value. */
  namedHandlers?: Record<string, FormHandler>;
  namedValues?: Record<string, FormValue>;
}

export interface FormEvents extends Pick<
  FormProps<Settings>,
  "onFinish" | "onFinishFailed" | "onFieldsChange"
> {
  /** An index without values tells of a removed item. */
  onValuesChange(changed: Settings | null, all: Settings | null, removedIndex?: number): void;
}

/** The renderer, as pages and the handlers they register meet it. */
export interface FormContext {
  readonly props: FormControllerProps;
  /** Sets, resets, reads and checks the fields. */
  readonly formRef: FormInstance<Settings>;
  /** What computed values read. */
  readonly formState: Settings;
  setFormState(keys: Settings): void;
  /** Replaces every widget of that key and returns the changed description. */
  jsonModifier(key: string, widget: FormWidget): FormDescription;
  /** Called by the form and its repeatable sections. */
  readonly events: FormEvents;
  drawWidgets(level: Record<string, FormWidget>): ReactNode;
}

/** Where the widgets of a form find their renderer. */
export const CurrentForm = createContext<FormContext>(null!);
