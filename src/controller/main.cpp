#include "controller/app.h"

wxIMPLEMENT_APP(Ov::App);
