/** Windows narrower than this get the phone's layouts. Style sheets say `@media (--phone)`. */
export const PHONE_WIDTH = 576;

export const isPhone = (width = window.innerWidth) => width < PHONE_WIDTH;

/** For the few choices that count a window of exactly that width as a phone's. */
export const isWiderThanPhone = (width = window.innerWidth) => width > PHONE_WIDTH;
