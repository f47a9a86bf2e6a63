// Holds nothing: the precompiled header needs one source file to belong to.
