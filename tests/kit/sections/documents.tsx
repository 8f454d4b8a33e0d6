import { useState } from "react";
import { REJECTED } from "@/data/identity-documents";
import { emptyOtp, OtpDigitBoxes } from "@/kit/controls/OtpDigitBoxes";
import { DocumentSides } from "@/kit/documents/DocumentSides";
import { IdentityDocumentUpload } from "@/kit/documents/IdentityDocumentUpload";
import { Piece, Pieces } from "../Piece";

const pictures = { front: "/media/documents/identity-front.svg" };

export default function Documents() {
  const [otp, setOtp] = useState<string[]>();
  return (
    <Pieces>
      <Piece name="DocumentSides">
        <DocumentSides title="Identity card" pictures={pictures} review={REJECTED} />
      </Piece>
      <Piece name="IdentityDocumentUpload">
        <IdentityDocumentUpload client_id={1} aadhar={pictures} />
      </Piece>
      <Piece name="OtpDigitBoxes">
        {/* The boxes take the focus as they appear. */}
        {otp ? (
          <OtpDigitBoxes otp={otp} setOtp={setOtp} />
        ) : (
          <button type="button" className="klvr-button" onClick={() => setOtp(emptyOtp)}>
            Enter a code
          </button>
        )}
      </Piece>
    </Pieces>
  );
}
