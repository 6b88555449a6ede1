# Reads the headers that almost every file includes once instead of once for each room. The compiler cache then finds
# nothing in another checkout, so this is for builds that it cannot help: a newcomer's first and the automatic checks.
file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/precompiled.cpp CONTENT "// The precompiled header comes into being here.\n")
add_library(precompiled STATIC ${PROJECT_BINARY_DIR}/precompiled.cpp)
target_link_libraries(precompiled PRIVATE rivton_options api Qt6::Widgets)
target_precompile_headers(precompiled PRIVATE
  <QAbstractButton> <QApplication> <QBoxLayout> <QDateTime> <QHash> <QJsonArray> <QJsonObject> <QKeyEvent> <QMap>
  <QPainter> <QPainterPath> <QPointer> <QRegularExpression> <QScrollArea> <QScrollBar> <QSet> <QStringList> <QTimer>
  <QUrl> <QWidget> ${PROJECT_SOURCE_DIR}/src/api/api_client.h)

get_property(libraries GLOBAL PROPERTY rivton_targets)
list(REMOVE_ITEM libraries core api) # the header needs them
foreach(library IN LISTS libraries)
  target_precompile_headers(${library} REUSE_FROM precompiled)
endforeach()
