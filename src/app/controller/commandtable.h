#pragma once

#include <vector>

#include "app/controller/frame.h"

namespace Ov {

/// Senders of commands. The same command can come from a menu and from a button.
enum CommandSender : unsigned { menu = 1, button = 2, toggleButton = 4, textEnter = 8 };

/// A row of the command table: one operation of the main window and the commands that it carries out, or
/// whose menu items and buttons it enables and ticks.
struct CommandBinding {
    using Command = void (Frame::*)(wxCommandEvent&);
    using Update = void (Frame::*)(wxUpdateUIEvent&);

    CommandBinding(unsigned senders, Command command, std::vector<int> ids)
        : senders(senders), command(command), ids(std::move(ids)) {}
    CommandBinding(Update update, std::vector<int> ids) : update(update), ids(std::move(ids)) {}

    unsigned senders = 0;
    Command command = nullptr;
    Update update = nullptr;
    std::vector<int> ids;
};

}  // namespace Ov
