import ExclamationCircleFilled from "@ant-design/icons/ExclamationCircleFilled";
import { Link } from "react-router";
import type { UserProfile } from "@/data/records";
import { documentStatus } from "../documents/profile";

export function DocumentWarning({ profile }: { profile: UserProfile }) {
  const status = documentStatus(profile);
  if (status === "present") return null;
  const reason = profile.document_remarks ? ` due to "${profile.document_remarks}."` : ".";
  return (
    <p className="store-warning">
      <ExclamationCircleFilled aria-hidden />
      <span>
        {status === "missing"
          ? "Upload documents for hassle-free vehicle pickup from hub!"
          : `Your document was rejected by the hub manager${reason}`}
      </span>
      <Link to="/store/account/edit/documents?goBackUrl=/store/bookings">
        {status === "missing" ? "Upload now" : "Upload again"}
      </Link>
    </p>
  );
}
