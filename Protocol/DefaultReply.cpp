/*
 * Builds replies from the protobuf description of a method's reply type, without knowing the type
 * itself. A reply is either an envelope with a field ReturnValue or a plain record, whose missing
 * required fields are filled in. A refusal starts as the default reply and is then changed: an
 * error code is preferred, and the single value serves where no code has a place.
 */
#include "Protocol/DefaultReply.h"

#include "DataContract.pb.h"
#include "engine/base/Log.h"

namespace net {
namespace {

using google::protobuf::FieldDescriptor;

constexpr int kRefusedNumber = -1;

// Lists the declared fields, set or not, whereas the reflection's ListFields leaves out the unset
// ones.
auto fieldsOf(const Message& record) {
  std::vector<const FieldDescriptor*> fields;
  const auto* type = record.GetDescriptor();
  for (int i = 0; i < type->field_count(); ++i) fields.push_back(type->field(i));
  return fields;
}

// Null unless `reply` is a result envelope.
const FieldDescriptor* returnValueOf(const Message& reply) {
  return reply.GetDescriptor()->FindFieldByName("ReturnValue");
}

// Setting a field also marks it as present, even with its default value, and that is what a
// required field needs.
void setToDefault(Message& record, const FieldDescriptor* field) {
  const auto& fields = *record.GetReflection();
  switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
      return fields.SetInt32(&record, field, 0);
    case FieldDescriptor::CPPTYPE_INT64:
      return fields.SetInt64(&record, field, 0);
    case FieldDescriptor::CPPTYPE_UINT32:
      return fields.SetUInt32(&record, field, 0);
    case FieldDescriptor::CPPTYPE_UINT64:
      return fields.SetUInt64(&record, field, 0);
    case FieldDescriptor::CPPTYPE_DOUBLE:
      return fields.SetDouble(&record, field, 0);
    case FieldDescriptor::CPPTYPE_FLOAT:
      return fields.SetFloat(&record, field, 0);
    case FieldDescriptor::CPPTYPE_BOOL:
      return fields.SetBool(&record, field, false);
    case FieldDescriptor::CPPTYPE_ENUM:
      return fields.SetEnum(&record, field, field->default_value_enum());
    case FieldDescriptor::CPPTYPE_STRING:
      return fields.SetString(&record, field, "");
    case FieldDescriptor::CPPTYPE_MESSAGE:
      // Asking for the mutable record creates it, still empty; fillRequiredFields goes into it
      // afterwards.
      fields.MutableMessage(&record, field);
  }
}

// Writes the code into the record's own error field, or else into that of a record that it holds.
bool setError(Message& record, int error) {
  const auto& fields = *record.GetReflection();
  const auto all = fieldsOf(record);
  for (const FieldDescriptor* field : all) {
    if (field->enum_type() != ErrorCodes_descriptor()) continue;
    // An undeclared number goes among the unknown fields and would leave the old value standing.
    fields.ClearField(&record, field);
    fields.SetEnumValue(&record, field, error);
    return true;
  }
  // Searches only records that are present, since MutableMessage would create the absent ones, and
  // stops at the first that took the code.
  return std::any_of(all.begin(), all.end(), [&](const FieldDescriptor* field) {
    return field->message_type() && !field->is_repeated() && fields.HasField(record, field) &&
           setError(*fields.MutableMessage(&record, field), error);
  });
}

}  // namespace

void fillRequiredFields(Message& record) {
  const auto& fields = *record.GetReflection();
  for (const FieldDescriptor* field : fieldsOf(record)) {
    // Comes before the descent, so that a required record created here has its own required fields
    // filled below.
    if (field->is_required() && !fields.HasField(record, field)) setToDefault(record, field);
    if (!field->message_type()) continue;
    if (field->is_repeated()) {
      for (int i = 0; i < fields.FieldSize(record, field); ++i) {
        fillRequiredFields(*fields.MutableRepeatedMessage(&record, field, i));
      }
    } else if (fields.HasField(record, field)) {
      fillRequiredFields(*fields.MutableMessage(&record, field));
    }
  }
}

void noteDefaultReply(const char* method) {
  engine::log(engine::LogLevel::Warning, "server", "%s has no rule and gets the default reply", method);
}

std::unique_ptr<Message> defaultReply(const Method& call) {
  std::unique_ptr<Message> reply(call.reply().New());
  const FieldDescriptor* value = returnValueOf(*reply);
  if (!value) {
    fillRequiredFields(*reply);
  } else if (value->type() == FieldDescriptor::TYPE_BOOL) {
    // A bool result means success, so its least value would be a refusal.
    reply->GetReflection()->SetBool(reply.get(), value, true);
  } else {
    setToDefault(*reply, value);
  }
  return reply;
}

std::unique_ptr<Message> refusal(const Method& call, int error) {
  auto reply = defaultReply(call);
  const FieldDescriptor* value = returnValueOf(*reply);
  // Done if a code found its place. A plain record without one stays the default reply.
  if (setError(*reply, error) || !value) return reply;
  if (value->type() == FieldDescriptor::TYPE_INT32) {
    reply->GetReflection()->SetInt32(reply.get(), value, kRefusedNumber);
  } else {
    // Turns the true of a default bool reply into false. Kinds that cannot express a refusal, such
    // as a text, just get their default again.
    setToDefault(*reply, value);
  }
  return reply;
}

}  // namespace net
