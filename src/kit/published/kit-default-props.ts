/** What every kit component starts from. */
export const kitDefaultProps = { optimizeWithShouldComponentUpdate: false };
