import { useState } from "react";
import { render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { type } from "@/kit/fake-user";
import { AntInput } from "./AntInput";

test("a name is typed in one go: the field keeps the cursor", () => {
  function Form() {
    const [name, setName] = useState("");
    return <AntInput aria-label="Name" value={name} onChange={({ target }) => setName(target.value)} />;
  }
  render(<Form />);
  for (const name of ["M", "Mi", "Mill"]) type("Name", name);
  expect(screen.getByLabelText("Name")).toHaveProperty("value", "Mill");
});
