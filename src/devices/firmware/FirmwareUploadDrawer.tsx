import { Component } from "react";
import { addFirmwareRelease, getFirmwaresList } from "@/data/endpoints/devices";
import type { FirmwareDeviceType } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { fileUploadToS3 } from "@/data/upload";
import { AntInput } from "@/kit/controls/AntInput";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { AntUpload } from "@/kit/controls/AntUpload";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import { Field, FieldProblem } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { firstProblem } from "@/kit/forms/problems";
import { needsCircuitVersion, needsProductModel } from "../shared/firmware";
import { type ApplicationOption, type BuildKind, buildKinds } from "./builds";
import {
  isFirmwareFile,
  objectKeyOf,
  problemsOf,
  type ReleaseDraft,
  releaseOf,
  withProduct,
} from "./release";

interface Props {
  client_id: number;
  applications: ApplicationOption[];
  /** What the page shows: the form begins with it. */
  application: number;
  types: FirmwareDeviceType[];
  type_id: number;
  kind: BuildKind;
  onAdded(): void;
  onClose(): void;
}

interface State {
  draft: ReleaseDraft;
  /** The products of the draft's application. */
  types: FirmwareDeviceType[];
  /** The application whose products are on their way. */
  coming?: number;
}

const releaseTypes = [
  { value: 1, label: "Major" },
  { value: 2, label: "Minor" },
];

export class FirmwareUploadDrawer extends Component<Props, State> {
  override state: State = {
    draft: {
      application: this.props.application,
      type_id: this.props.type_id,
      kind: this.props.kind,
      product_models: [],
      circuit_versions: [],
      version: "",
      features: "",
    },
    types: this.props.types,
  };
  private readonly requests = new RequestSlots();

  override componentWillUnmount() {
    this.requests.close();
  }

  private change(edit: Partial<ReleaseDraft>) {
    this.setState(({ draft }) => ({ draft: { ...draft, ...edit } }));
  }

  /** An application is taken only with its products, so that none is filed under another's. */
  private readonly getApplicationFirmware = async (application: number) => {
    const isCurrent = this.requests.claim("products");
    this.setState({ coming: application });
    const outcome = await outcomeOf(getFirmwaresList(this.props.client_id, { application }));
    if (!isCurrent()) return;
    this.setState({ coming: undefined });
    if (outcome.kind !== "done") return notifyUser("error", outcome.message);
    const types = outcome.reply.device_types ?? [];
    const type = types.find(({ id }) => id === this.state.draft.type_id) ?? types[0];
    this.setState({ types });
    this.change({ application, type_id: type?.id, product_models: [], circuit_versions: [] });
  };

  private readonly attachFirmware = (file: File) => {
    if (isFirmwareFile(file.name)) this.change({ file });
    else notifyUser("error", "Select a valid file!");
    return false;
  };

  private readonly handleSubmit: Job = async (endIfLeft) => {
    const { client_id, type_id } = this.props;
    const { file } = this.state.draft;
    const stored = await fileUploadToS3(objectKeyOf(type_id, file!.name, Date.now()), file!);
    if (stored.kind !== "done") return stored;
    endIfLeft();
    // The form, and even the file, can be changed during the upload.
    const { draft, coming } = this.state;
    // While the products of another application are on their way, none is chosen.
    const problem = firstProblem(problemsOf(coming === undefined ? draft : { ...draft, type_id: undefined }));
    if (problem) return { kind: "failed", message: problem };
    if (draft.file !== file) return this.handleSubmit(endIfLeft);
    return outcomeOf(addFirmwareRelease(client_id, releaseOf(draft, stored.reply)));
  };

  private hardware() {
    const { draft, types, coming } = this.state;
    const typeOf = (type_id?: number) => types.find(({ id }) => id === type_id);
    const { product_models = [], circuit_versions = [] } = typeOf(draft.type_id) ?? {};
    const waiting = coming !== undefined && { disabled: true, loading: true, value: undefined };
    return (
      <>
        <Field label="Application *">
          <AntSelect
            placeholder="Select application type"
            options={this.props.applications}
            value={coming ?? draft.application}
            onChange={this.getApplicationFirmware}
          />
        </Field>
        <Field label="Product *" name="type_id">
          <AntSelect
            placeholder="Select product type"
            options={types.map(asOption)}
            value={draft.type_id}
            onChange={(id: number) => this.change(withProduct(draft, typeOf(id)))}
            {...waiting}
          />
        </Field>
        {needsProductModel(draft.type_id) && (
          <Field label="Product Models *" name="product_models">
            <AntSelect
              mode="multiple"
              placeholder="Select supported product models"
              options={product_models.map((value) => ({ value, label: String(value) }))}
              value={draft.product_models}
              onChange={(chosen: number[]) => this.change({ product_models: chosen })}
              {...waiting}
            />
          </Field>
        )}
        {needsCircuitVersion(draft.type_id) && (
          <Field label="Circuit Versions *" name="circuit_versions">
            <AntSelect
              mode="multiple"
              showSearch={searchByLabel}
              placeholder="Select supported circuit versions"
              options={circuit_versions.map(asOption)}
              value={draft.circuit_versions}
              onChange={(chosen: number[]) => this.change({ circuit_versions: chosen })}
              {...waiting}
            />
          </Field>
        )}
      </>
    );
  }

  private build() {
    const { kind, release_type, version, features, file } = this.state.draft;
    return (
      <>
        <div className="is-wide">
          <span className="klvr-label">Build Type *</span>
          <AntRadioGroup
            aria-label="Build Type"
            options={buildKinds}
            value={kind}
            onChange={({ target }) => this.change({ kind: target.value as BuildKind })}
          />
        </div>
        {kind === "release" && (
          <Field label="Release Type *" name="release_type">
            <AntSelect
              placeholder="Select release type"
              options={releaseTypes}
              value={release_type}
              onChange={(chosen: number) => this.change({ release_type: chosen })}
            />
          </Field>
        )}
        <Field label="Version *" name="version">
          <AntInput
            placeholder="Example 1.0.0"
            autoComplete="off"
            value={version}
            onChange={({ target }) => /^[\d.]*$/.test(target.value) && this.change({ version: target.value })}
          />
        </Field>
        <Field label="Features *" name="features" isWide>
          <AntTextArea
            rows={2}
            placeholder="Please enter feature details"
            value={features}
            onChange={({ target }) => this.change({ features: target.value })}
          />
        </Field>
        <div className="is-wide">
          <span className="klvr-label">Upload File *</span>
          <small className="klvr-label">Please select a bin file only</small>
          <AntUpload
            accept=".bin"
            uploadText="Select Firmware"
            fileList={file ? [{ uid: "firmware", name: file.name }] : []}
            beforeUpload={this.attachFirmware}
            onRemove={() => this.change({ file: undefined })}
          />
          <FieldProblem name="file" />
        </div>
      </>
    );
  }

  override render() {
    const { draft, coming } = this.state;
    return (
      <FormDrawer
        title="Upload Firmware"
        width={720}
        closable
        busyText="Loading"
        okDisabled={coming !== undefined}
        problems={problemsOf(draft)}
        submit={this.handleSubmit}
        doneText="Successfully Uploaded"
        onDone={this.props.onAdded}
        onClose={this.props.onClose}
      >
        <FieldGrid>
          {this.hardware()}
          {this.build()}
        </FieldGrid>
      </FormDrawer>
    );
  }
}
