#pragma once

class QUrl;

// In the system's own program for it: a web address in the browser. False: there is none, or it did not start.
bool openUrlExternally(const QUrl& url);
