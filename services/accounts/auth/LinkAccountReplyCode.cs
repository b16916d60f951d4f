namespace Tarvel.Infrastructure;

public enum LinkAccountReplyCode
{
    Success,
    FailedNotConnectedToServer,
    FailedUnknown,
    TimedOut,
    FailedNotConnectedToBackend,
    FailedMultipleProfiles,
    FailedInsufficientProfilesSpecified,
    FailedCouldNotAcquireLock,
}
