/** Stands in for optional parts of libraries that the application never calls. */
export default undefined;
