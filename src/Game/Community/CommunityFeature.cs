using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Community;

public sealed class CommunityFeature : Feature
{
    public override void Begin()
    {
        _ = FriendsManager.Instance;
        _ = CommunityManager.Instance;
    }

    public override ErrorBox? WordsFor(ErrorMessageObject error) => error.MessageCode switch
    {
        602 => new("FRIEND_REQUEST_FAILED", "FRIEND_REQUEST_ALREADY_SENT"),
        603 => new("FRIEND_REQUEST_FAILED", "FRIEND_REQUEST_MAX_FRIENDS"),
        604 => new("FRIEND_REQUEST_FAILED", "FRIEND_REQUEST_ALREADY_FRIENDS"),
        _ => null,
    };
}
