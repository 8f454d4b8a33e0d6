/** A customer's own entry on the web host, "/enterprise/<customer>/", goes before every page's path. */
export function clientSlugOf(pathname: string): string {
  const [, , slug = ""] = pathname.split("/");
  return slug;
}

export function routerBaseName(location = globalThis.location): string {
  const slug = clientSlugOf(location.pathname);
  if (!slug) return "";
  const base = `/enterprise/${slug}`;
  // The address may still lack the entry's name, as at the very first visit.
  if (!location.hash.startsWith(`#${base}`)) {
    const page = location.hash.replace(/^#/, "") || "/";
    globalThis.history.replaceState(null, "", `#${base}${page}`);
  }
  return base;
}
