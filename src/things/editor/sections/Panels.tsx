import { Component, memo } from "react";
import type { Named } from "@/data/records";
import { remember } from "@/data/remember";
import { isPhone } from "@/data/screen";
import type { DevicePageProps } from "@/devices";
import { type ChosenLocation, LocationPicker } from "@/kit/maps/LocationPicker";
import type { DeviceSetup } from "../../shared/configurations";
import { checkPollutionApplication } from "../../shared/systems";
import type { SystemSource } from "../../systems/SystemSource";
import { type Change, withFields } from "../draft/changes";
import { measuringOf, type ThingDraft } from "../draft/draft";
import { isSilenced } from "../draft/record";
import { recordedStation } from "../draft/station";
import { ViewEditSwitch } from "../fields";
import type { Basics, Choices } from "../load";
import { CalibrationSettings } from "../pollution/CalibrationSettings";
import { DataPushSettings } from "../pollution/DataPushSettings";
import { PollutionAnalyserDetails } from "../pollution/PollutionAnalyserDetails";
import type { StationProps, Uploading } from "../pollution/station-props";
import { AssetInfo } from "./AssetInfo";
import { BasicDetails } from "./BasicDetails";
import { DeviceChoice } from "./DeviceChoice";
import { DeviceSystems } from "./DeviceSystems";
import { MachineForm } from "./MachineForm";
import { Parameters } from "./Parameters";
import { SectionLayout } from "./SectionLayout";
import { getModifiedSections, type SectionKey, sectionScore } from "./sections";

/** They stay the same functions, so that a keystroke draws only its own section. */
export interface EditorActions extends Uploading {
  change(change: Change): void;
  onCustomer(id: number): void;
  onThingType(id: number | undefined): void;
  onThingTemplate(id: string): void;
  onDevice(id: number | undefined): void;
  onSystemTemplates(ids: string[]): Promise<void>;
}

interface Props {
  page: DevicePageProps;
  draft: ThingDraft;
  basics: Basics;
  choices: Choices;
  source: SystemSource;
  thingTypes: Named[];
  edit_mode: boolean;
  /** How often the draft went back to what is stored. */
  resets: number;
  isLoading: boolean;
  isLinked: boolean;
  actions: EditorActions;
}

interface State {
  advanced_thing_config: boolean;
}

const Location = memo(LocationPicker);

/** What each section shows of the draft. */
export class Panels extends Component<Props, State> {
  override state: State = { advanced_thing_config: false };

  private readonly setupOf = remember(
    (
      systems: DeviceSetup["systems"],
      selection: DeviceSetup["selection"],
      settings: DeviceSetup["settings"],
    ) => ({ systems, selection, settings }),
  );

  private get setup(): DeviceSetup {
    const { systems, selection, settings } = this.props.draft;
    return this.setupOf(systems, selection, settings);
  }

  private readonly stationOf = remember(
    (
      station: ThingDraft["station"],
      selection: ThingDraft["selection"],
      stored: ThingDraft["stored"],
      catalogue: ThingDraft["catalogue"],
    ) => recordedStation({ station, selection }, stored && measuringOf(stored, catalogue)),
  );

  private setLocation = (location: ChosenLocation) =>
    this.props.actions.change((draft) => withFields(draft, location));

  private onStation: StationProps["onChange"] = (change) =>
    this.props.actions.change((draft) => ({ ...draft, station: change(draft.station) }));

  private deviceConfig() {
    const { draft, choices, source, edit_mode, isLoading, isLinked, actions } = this.props;
    return (
      <>
        <DeviceChoice
          {...{ choices, edit_mode, isLoading, isLinked }}
          stored={draft.stored}
          device={draft.device}
          systems={draft.systems}
          isQuick={draft.mode === "quick"}
          isSilenced={isSilenced(draft)}
          onDevice={actions.onDevice}
          onSystemTemplates={actions.onSystemTemplates}
        />
        {draft.mode === "advanced" && (
          <DeviceSystems
            // Another type begins with it closed.
            key={draft.fields.thingType}
            {...{ choices, source, edit_mode }}
            setup={this.setup}
            catalogue={draft.catalogue}
            category={draft.fields.thingType}
            device={draft.device}
            change={actions.change}
          />
        )}
      </>
    );
  }

  private panelOf = (key: SectionKey) => {
    const { draft, choices, edit_mode, actions } = this.props;
    const { fields, catalogue, selection } = draft;
    const station = this.stationOf(draft.station, selection, draft.stored, catalogue);
    const { change } = actions;
    const ofStation = { station, catalogue, edit_mode, category: fields.thingType, onChange: this.onStation };
    if (key === "basic") return <BasicDetails {...this.props} {...actions} />;
    if (key === "location") {
      const { latitude, longitude, address } = fields;
      return (
        <Location
          // It looks a missing address up when it opens.
          key={this.props.resets}
          {...{ latitude, longitude, address, edit_mode }}
          setLocation={this.setLocation}
          whilePicking={actions.whileUploading}
        />
      );
    }
    if (!fields.customerName || !fields.thingType) {
      return (
        <p className="thing-hint">
          Select the {fields.customerName ? "thing type" : "customer and the thing type"} first.
        </p>
      );
    }
    switch (key) {
      case "device_config":
        return this.deviceConfig();
      case "asset_info":
        if (checkPollutionApplication(fields.thingType))
          return <PollutionAnalyserDetails {...ofStation} selection={selection} />;
        if (this.props.isLoading && !draft.stored)
          return (
            <p className="thing-hint" aria-busy="true">
              Loading...
            </p>
          );
        return <AssetInfo {...{ draft, choices, edit_mode, change }} />;
      case "mobile_advanced":
        return (
          <ViewEditSwitch
            edit_mode
            label="Show advanced settings"
            value={this.state.advanced_thing_config}
            onChange={(advanced_thing_config) => this.setState({ advanced_thing_config })}
          />
        );
      case "parameters":
        if (!draft.device) return <p className="thing-hint">Please Select a Device</p>;
        return <Parameters setup={this.setup} {...{ catalogue, edit_mode, change }} />;
      case "3rd_party":
        return <DataPushSettings {...ofStation} />;
      case "calibration":
        return <CalibrationSettings {...ofStation} whileUploading={actions.whileUploading} />;
      default:
        return (
          <MachineForm
            {...{ draft, edit_mode, change }}
            json={choices.forms[key]!}
            formState={key === "advanced" ? draft.sensorFormState : undefined}
          />
        );
    }
  };

  override render() {
    const { draft, choices } = this.props;
    return (
      <SectionLayout
        sections={getModifiedSections(draft, choices.forms, isPhone(), this.state.advanced_thing_config)}
        scoreOf={draft.mode === "quick" ? undefined : (key) => sectionScore(key, draft, choices.forms)}
        panelOf={this.panelOf}
      />
    );
  }
}
