#pragma once

#include <QString>

#include <exception>

// The server's own words stand alone. Any other failure follows what it kept from happening: "Не удалось удалить
// артикул: нет соединения с сервером".
QString wordsOfFailure(const std::exception& failure, const QString& whatFailed);
