import EditOutlined from "@ant-design/icons/EditOutlined";
import UserOutlined from "@ant-design/icons/UserOutlined";
import { hasPicture, identityDocuments, REJECTED } from "@/data/identity-documents";
import { DocumentSides } from "@/kit/documents/DocumentSides";
import { StatusIcon } from "@/kit/documents/StatusIcon";
import type { Rider } from "./rider";

export type Section = "primary" | "address" | "documents";

const EditPencil = ({ name, onClick }: { name: string; onClick(): void }) => (
  <button type="button" className="klvr-icon-button" aria-label={`Edit ${name}`} onClick={onClick}>
    <EditOutlined aria-hidden />
  </button>
);

const AddPrompt = ({ addText = "Add Now", onClick }: { addText?: string; onClick(): void }) => (
  <button type="button" className="klvr-button-link" onClick={onClick}>
    {addText}
  </button>
);

export function AccountView({ rider, onEdit }: { rider: Rider; onEdit(section: Section): void }) {
  const { profile, name, address } = rider;
  const hasAddress = Object.values(address).some(Boolean);
  const isRejected = identityDocuments.some(({ review }) => profile[review] === REJECTED);
  return (
    <>
      <section className="klvr-card store-rider">
        <UserOutlined aria-hidden />
        <div>
          <h1>{name}</h1>
          <p>{profile.ContactNo}</p>
          {profile.EmailId ? (
            <p>
              {profile.EmailId} <StatusIcon visible is_verified={profile.email_verified} />
            </p>
          ) : (
            <AddPrompt addText="Add Email" onClick={() => onEdit("primary")} />
          )}
        </div>
        <EditPencil name="personal details" onClick={() => onEdit("primary")} />
      </section>
      <section className="klvr-card store-section">
        <header>
          <h2>Present Address</h2>
          {hasAddress ? (
            <EditPencil name="address" onClick={() => onEdit("address")} />
          ) : (
            <AddPrompt onClick={() => onEdit("address")} />
          )}
        </header>
        <p>{hasAddress ? address.area : "NA"}</p>
        {address.city && <p>City: {address.city}</p>}
        {address.state && <p>State: {address.state}</p>}
        {address.pin_code && <p>PIN: {address.pin_code}</p>}
      </section>
      <section className="klvr-card store-section">
        <header>
          <h2>Documents</h2>
          {identityDocuments.some(({ key }) => hasPicture(profile[key])) && (
            <EditPencil name="documents" onClick={() => onEdit("documents")} />
          )}
        </header>
        <div className="identity-documents">
          {identityDocuments.map(({ key, title, review }) => (
            <DocumentSides
              key={key}
              title={title}
              pictures={profile[key]}
              review={profile[review] ?? 0}
              extra={!hasPicture(profile[key]) && <AddPrompt onClick={() => onEdit("documents")} />}
            />
          ))}
          {isRejected && profile.document_remarks && (
            <p>
              <strong className="klvr-error">Remarks:</strong> {profile.document_remarks}
            </p>
          )}
        </div>
      </section>
    </>
  );
}
