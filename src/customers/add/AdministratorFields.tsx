import { CustomerSpecificIds } from "@/data/access";
import { changedDocuments } from "@/data/identity-documents";
import { InputPhone } from "@/kit/controls/InputPhone";
import { IdentityDocumentUpload } from "@/kit/documents/IdentityDocumentUpload";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { TextField } from "@/kit/forms/TextField";
import type { Viewer } from "../editor/parties";
import { type Administrator, administratorProblems } from "./administrator";

interface Props {
  user: Administrator;
  viewer: Viewer;
  onChange(change: Partial<Administrator>): void;
  onBusy(isUploading: boolean): void;
}

export function AdministratorFields({ user, viewer, onChange, onBusy }: Props) {
  const problems = administratorProblems(user, viewer);
  const isMobile = viewer.isRentalStore || viewer.client_id === CustomerSpecificIds.plainDevicesClient;
  return (
    <>
      <h3 className="customer-form-heading">
        Admin User <small>(Optional)</small>
      </h3>
      <FieldGrid>
        <TextField
          label="Full Name"
          placeholder="Please enter the full name"
          error={problems.name}
          value={user.name}
          onChange={(name) => onChange({ name })}
        />
        <TextField
          label="Email"
          type="email"
          placeholder="Please enter the email"
          error={problems.email}
          value={user.email}
          onChange={(email) => onChange({ email })}
        />
        <Field label={isMobile ? "Mobile Number *" : "Whatsapp No"} error={problems.mobile_no}>
          <InputPhone
            placeholder={isMobile ? "Please enter your mobile number" : "Please enter your whatsapp number"}
            value={user.mobile_no}
            onChange={(mobile_no) => onChange({ mobile_no })}
          />
        </Field>
      </FieldGrid>
      {viewer.isRentalStore && (
        <IdentityDocumentUpload
          client_id={viewer.client_id}
          {...changedDocuments({}, user.documents)}
          updateProfile={(sides) => onChange({ documents: { ...user.documents, ...sides } })}
          onBusy={onBusy}
        />
      )}
    </>
  );
}
