import { act, render } from "@testing-library/react";
import { createMemoryRouter, RouterProvider } from "react-router";
import { expect, test } from "vitest";
import { hasLeft, type RouterProps, withRouter } from "./with-router";

test.each(["", "/enterprise/tarn"])(
  "a page below '%s' renames its own address, but not the one that the user has gone to",
  async (base) => {
    let history!: RouterProps["history"];
    const Page = (props: RouterProps) => void (history = props.history);
    const Root = withRouter(Page, (...shown): boolean => hasLeft(router, ...shown));
    const router = createMemoryRouter([{ path: "*", element: <Root /> }], {
      basename: base,
      initialEntries: [base || "/"],
    });
    render(<RouterProvider router={router} />);

    await act(async () => history.replace("/home"));
    // It is no step for Back.
    expect([router.state.location.pathname, router.state.historyAction]).toEqual([`${base}/home`, "REPLACE"]);

    // Nothing is drawn in between.
    await act(async () => {
      await router.navigate("/production");
      history.replace("/home/dashboard");
    });
    expect(router.state.location.pathname).toBe(`${base}/production`);

    await act(async () => history.replace("/production/circuits"));
    expect(router.state.location.pathname).toBe(`${base}/production/circuits`);

    await act(async () => {
      history.push("/production/circuits?page=3");
      history.name("/production/circuits?page=1");
    });
    expect(router.state.location.search).toBe("?page=3");

    await act(async () => history.name("/production/circuits?page=3&size=10"));
    expect(router.state.location.search).toBe("?page=3&size=10");

    // Who has come by a link has no list to step back to.
    await act(async () => history.returnTo("/production"));
    expect(router.state.location.pathname).toBe(`${base}/production`);
  },
);
