import { Component, createRef } from "react";
import { partition } from "es-toolkit";
import type { Fields } from "@/data/records";
import { classes } from "@/kit/controls/classes";
import { Asked } from "@/kit/feedback/Asked";
import { formsOfSystem } from "../shared/configurations";
import { thingFormOptions } from "../shared/form-options";
import { templateIdOf } from "../shared/systems";
import type { SectionProps } from "./editor-props";
import { type SystemForm, withFormValues } from "./edits";
import { hardwareForm, namedChoices, protocolTypeForm, systemConfig } from "./fields";
import { AssignedParameters, ParameterSettings } from "./parameter-sections";
import { ProtocolForm } from "./ProtocolForm";
import { SettingFields } from "./SettingFields";

const captions = {
  system_config: "System Config",
  hardware_interface: "Hardware Interface",
  protocol_config: "Protocol Configuration",
  param_config: "General Parameters",
  fault_config: "Fault Parameters",
  param_setting: "Parameter Settings",
};
type Section = keyof typeof captions;

/** These are short and stand together; each of the long ones is shown alone. */
const forms: Section[] = ["system_config", "hardware_interface", "protocol_config"];

const custom = { value: "custom", label: "Custom" };

interface Props extends SectionProps {
  chooseTemplate(id: string): void;
}

interface State {
  active_section: Section;
}

/** The navigation and the sections of one system. */
export class SystemSections extends Component<Props, State> {
  override state: State = { active_section: "system_config" };
  private readonly body = createRef<HTMLDivElement>();
  private spy?: IntersectionObserver;
  private readonly inSight = new Set<Element>();
  /** The scrolling that a press starts must not move the mark away again. */
  private pressedAt = 0;

  override componentDidMount() {
    if (typeof IntersectionObserver === "undefined") return;
    this.spy = new IntersectionObserver(this.handleObserver, { threshold: 0.6 });
    this.watchSections();
  }

  override componentWillUnmount() {
    this.spy?.disconnect();
  }

  private watchSections() {
    this.spy?.disconnect();
    this.inSight.clear();
    for (const section of Array.from(this.body.current?.children ?? [])) this.spy?.observe(section);
  }

  /** The entries tell only of sections that came or went; the mark belongs to the first in sight. */
  private readonly handleObserver = (entries: IntersectionObserverEntry[]) => {
    for (const { target, intersectionRatio } of entries)
      if (intersectionRatio >= 0.6) this.inSight.add(target);
      else this.inSight.delete(target);
    const first = Array.from(this.body.current?.children ?? []).find((one) => this.inSight.has(one));
    if (first && Date.now() - this.pressedAt > 1000)
      this.setState({ active_section: first.classList[1] as Section });
  };

  private handleScrolling(active_section: Section) {
    this.pressedAt = Date.now();
    this.setState({ active_section }, () => {
      this.watchSections();
      if (!forms.includes(active_section)) return;
      this.body.current
        ?.querySelector(`.${active_section}`)
        ?.scrollIntoView({ behavior: "smooth", block: "nearest" });
    });
  }

  private readonly change = (form: SystemForm) => (changed: Fields) => {
    const { number, onChange, chooseTemplate } = this.props;
    if ("template_id" in changed) chooseTemplate(String(changed["template_id"]));
    else onChange((setup) => withFormValues(setup, number, form, changed));
  };

  /** Where only the template and its fuel sensor are stored, the forms show what the template brings. */
  private get editsForms() {
    return this.props.edit_mode && this.props.templateFills !== "forms";
  }

  /** Without parameters only the template is saved: one set up by hand would lose its interval, interface and protocol. */
  private get mayBeCustom() {
    const { withoutParameters, system } = this.props;
    const { system_config } = system.record ? formsOfSystem(system.record) : system;
    return !withoutParameters || system_config["template_id"] === "custom";
  }

  private contentOf(section: Section) {
    switch (section) {
      case "system_config": {
        const { system, templates, category, edit_mode, mayModify, withFuelSensor } = this.props;
        const values = { fuel_sensor_name: "0", ...system.system_config };
        const fields = systemConfig({
          templates: [...(this.mayBeCustom ? [custom] : []), ...namedChoices(templates)],
          values,
          fuelSensors: withFuelSensor ? thingFormOptions.fuel_sensors[Number(category)] : undefined,
          isLocked: !mayModify,
        });
        const [chosen, shown] = partition(fields, ({ options }) => this.editsForms || Boolean(options));
        const form = { values, onChange: this.change("system_config") };
        return (
          <>
            <SettingFields {...form} fields={chosen} edit_mode={edit_mode} />
            {shown.length > 0 && <SettingFields {...form} fields={shown} edit_mode={false} />}
          </>
        );
      }
      case "hardware_interface": {
        const { system, deviceType, mayModify } = this.props;
        return (
          <SettingFields
            fields={hardwareForm(system.hardware_interface, deviceType)}
            values={system.hardware_interface}
            edit_mode={this.editsForms}
            isLocked={!mayModify}
            onChange={this.change("hardware_interface")}
          />
        );
      }
      case "protocol_config": {
        const { system, protocols, source, mayModify } = this.props;
        const protocol = String(system.protocol_config["protocol"] ?? "");
        const form = {
          values: system.protocol_config,
          edit_mode: this.editsForms,
          onChange: this.change("protocol_config"),
        };
        const isLocked = !mayModify || templateIdOf(system) !== "custom";
        return (
          <>
            <SettingFields {...form} fields={protocolTypeForm(namedChoices(protocols), isLocked)} />
            {protocol && (
              <Asked key={protocol} question={protocol} ask={() => source.protocol(protocol)}>
                {({ protocol_config: json }) =>
                  json?.Form && <ProtocolForm {...form} json={json} mayModify={mayModify} />
                }
              </Asked>
            )}
          </>
        );
      }
      case "param_config":
        return <AssignedParameters {...this.props} group="general" />;
      case "fault_config":
        return <AssignedParameters {...this.props} group="fault" />;
      case "param_setting":
        return <ParameterSettings {...this.props} />;
    }
  }

  override render() {
    const { withoutParameters, catalogue } = this.props;
    const { active_section } = this.state;
    const offered = withoutParameters
      ? forms
      : (Object.keys(captions) as Section[]).filter(
          (one) => one !== "fault_config" || catalogue.fault.length > 0,
        );
    return (
      <div className="system-sections">
        <nav aria-label="Configuration">
          <strong>Configuration</strong>
          {offered.map((section) => (
            <button
              key={section}
              id={section}
              type="button"
              className={classes("side_nav_link", section === active_section && "active_nav_link")}
              aria-current={section === active_section}
              onClick={() => this.handleScrolling(section)}
            >
              {captions[section]}
            </button>
          ))}
        </nav>
        <div ref={this.body} className="system-body">
          {(forms.includes(active_section) ? forms : [active_section]).map((section) => (
            <section key={section} className={`Form_container ${section}`}>
              <h3>{captions[section]}</h3>
              {this.contentOf(section)}
            </section>
          ))}
        </div>
      </div>
    );
  }
}
