// Events of timed jobs.
#pragma once

#include <memory>
#include <utility>

#include "game/base/generic_event.h"

// Carries a shared job to listeners under one event name per kind of change. JobEvent stores the
// job, NamedEvent adds the name on top of it, and each derived class supplies NAME and inherits
// the constructor through both layers.
class IJob;

/// What all events of a job share.
class JobEvent : public Brimwork::IEvent {
 public:
  explicit JobEvent(std::shared_ptr<IJob> job) : Job(std::move(job)) {}

  // Shared ownership keeps the job readable while the event exists, even if its former holder has
  // dropped it.
  std::shared_ptr<IJob> Job;
};

class JobChangedEvent : public NamedEvent<JobChangedEvent, JobEvent> {
 public:
  static constexpr const char* NAME = "jobChanged";
  using NamedEvent::NamedEvent;
};

class JobAddEvent : public NamedEvent<JobAddEvent, JobEvent> {
 public:
  static constexpr const char* NAME = "jobAdd";
  using NamedEvent::NamedEvent;
};

class JobDeleteEvent : public NamedEvent<JobDeleteEvent, JobEvent> {
 public:
  static constexpr const char* NAME = "jobDelete";
  using NamedEvent::NamedEvent;
};

// Has its own name, so listening for "jobAdd" does not bring in alliance jobs.
class AllianceJobAddEvent : public NamedEvent<AllianceJobAddEvent, JobEvent> {
 public:
  static constexpr const char* NAME = "allianceJobAdd";
  using NamedEvent::NamedEvent;
};

class AllianceJobModifyEvent : public NamedEvent<AllianceJobModifyEvent, JobEvent> {
 public:
  static constexpr const char* NAME = "allianceJobModify";
  using NamedEvent::NamedEvent;
};

class AllianceJobDeleteEvent : public NamedEvent<AllianceJobDeleteEvent, JobEvent> {
 public:
  static constexpr const char* NAME = "allianceJobDelete";
  using NamedEvent::NamedEvent;
};

// Derives straight from NamedEvent and holds its own Job, so code that handles a JobEvent does not
// accept it.
class TimerBarRemoveEvent : public NamedEvent<TimerBarRemoveEvent> {
 public:
  static constexpr const char* NAME = "timerbarRemove";
  explicit TimerBarRemoveEvent(std::shared_ptr<IJob> job) : Job(std::move(job)) {}

  std::shared_ptr<IJob> Job;
};
