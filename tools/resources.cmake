# Resources: compiled into the library by the resource compiler.
