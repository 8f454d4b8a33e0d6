import { Component } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { settled } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { classes } from "@/kit/controls/classes";
import { onFirstPress } from "@/kit/controls/first-press";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { DeviceSystem } from "../shared/configurations";
import { newSystem, nextNumber, templateIdOf, withoutSystems } from "../shared/systems";
import type { SetupChange, SystemEditorProps as Props } from "./editor-props";
import { asCustom, shownSystems, withoutSystem, withTemplateForms, withTemplateParameters } from "./edits";
import { SystemSections } from "./SystemSections";
import "./systems.css";

interface State {
  active_system?: string;
  loading_modal: boolean;
}

/** Edits the systems of one device. They stay with the host; key it by the device. */
export class SystemEditor extends Component<Props, State> {
  override state: State = { loading_modal: false };
  private awaited?: object;

  override componentWillUnmount() {
    this.awaited = undefined;
  }

  private get systems(): Record<string, DeviceSystem> {
    return shownSystems(this.props.setup, this.props.category);
  }

  private readonly change = (change: SetupChange) =>
    this.props.onChange((setup) => change({ ...setup, systems: shownSystems(setup, this.props.category) }));

  private readonly addSystem = () => {
    const number = nextNumber(this.systems);
    this.change((setup) => ({
      ...setup,
      systems: { ...setup.systems, [number]: newSystem(this.props.category) },
    }));
    this.setState({ active_system: number });
  };

  /** Nothing when it can't be had, or when another one was asked for meanwhile. */
  private async fetch(id: string) {
    const own = (this.awaited = {});
    this.setState({ loading_modal: true });
    const outcome = await settled(this.props.source.template(id));
    if (this.awaited !== own) return undefined;
    this.setState({ loading_modal: false });
    if (outcome.kind === "done") return outcome.reply;
    notifyUser("error", outcome.message);
    return undefined;
  }

  private async removeSystem(number: string) {
    const { catalogue, templateFills } = this.props;
    const removed = this.systems[number]!;
    const [first, system] = Object.entries(this.systems).find(([other]) => other !== number)!;
    // A stored system may have held parameters of this one's template since they were set up.
    const id = templateIdOf(system);
    const isRefilled =
      templateFills !== "forms" && removed.stored && removed.priority > system.priority && id !== "custom";
    const template = isRefilled ? await this.fetch(id) : undefined;
    if (isRefilled && !template) return;
    this.change((setup) =>
      templateFills === "forms"
        ? withoutSystems(setup, [number], catalogue)
        : withoutSystem(setup, number, catalogue, template && [template]),
    );
    this.setState({ active_system: first });
  }

  private async applyTemplate(number: string, id: string) {
    const { catalogue, templateFills, onTemplate } = this.props;
    const template = id === "custom" ? undefined : await this.fetch(id);
    if (!template && id !== "custom") return;
    this.change((setup) => {
      if (templateFills === "forms") return withTemplateForms(setup, number, template);
      if (!template) return asCustom(setup, number, catalogue);
      const next = withTemplateParameters(setup, number, template, catalogue);
      return onTemplate?.(next, template) ?? next;
    });
  }

  private getSystemTemplateName(system: DeviceSystem) {
    if (this.props.templateFills === "forms") return "";
    const template = this.props.templates.find(({ id }) => String(id) === templateIdOf(system));
    return template ? ` (${template.name})` : "";
  }

  override render() {
    const { setup, edit_mode, mayModify = true } = this.props;
    const { systems } = this;
    const numbers = Object.keys(systems);
    const active = numbers.find((number) => number === this.state.active_system) ?? numbers[0]!;
    return (
      <div className="system-editor">
        <div className="system-tabs">
          {numbers.map((number) => (
            <span key={number} className={classes("system-tab", number === active && "is-active")}>
              <button
                type="button"
                aria-pressed={number === active}
                onClick={() => this.setState({ active_system: number })}
              >
                {`system-${number}${this.getSystemTemplateName(systems[number]!)}`}
              </button>
              {edit_mode && numbers.length > 1 && (
                <button
                  type="button"
                  aria-label={`Remove system-${number}`}
                  onClick={onFirstPress(() => void this.removeSystem(number))}
                >
                  <CloseOutlined aria-hidden />
                </button>
              )}
            </span>
          ))}
          {edit_mode && (
            <AntButton icon={<PlusOutlined aria-hidden />} aria-label="Add system" onClick={this.addSystem} />
          )}
        </div>
        <SystemSections
          {...this.props}
          key={active}
          setup={{ ...setup, systems }}
          number={active}
          system={systems[active]!}
          mayModify={mayModify}
          onChange={this.change}
          chooseTemplate={(id) => void this.applyTemplate(active, id)}
        />
        {this.state.loading_modal && <BusyCover visible />}
      </div>
    );
  }
}
