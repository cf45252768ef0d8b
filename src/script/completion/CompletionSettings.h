#pragma once

struct Environment;

// What completion offers, and when. The kinds of names are bits, as they are stored.
struct CompletionSettings {
    enum Partial : unsigned { // while a name is typed
        globalVariables = 0x1,
        sharedVariables = 0x2,
        localVariables = 0x4,
        instanceVariables = 0x8,
        properties = 0x10,
        arguments = 0x40,
        methods = 0x300,
        afterPointOnly = 0x2000,
    };
    enum Type : unsigned { // behind a point, and where nothing is typed yet
        memberProperties = 0x1,
        memberVariables = 0x2,
        memberMethods = 0x4,
        localsAlone = 0x40,
        argumentsAlone = 0x80,
        propertiesAlone = 0x100,
        instanceVariablesAlone = 0x200,
        methodsAlone = 0x400,
    };

    unsigned partial = 0, type = 0;
    bool opensByItself = false;
    bool offersStatements = false;
    int delay = 0; // milliseconds

    void Read(Environment&);
    void Write(Environment&) const;
};
