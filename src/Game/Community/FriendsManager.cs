using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Net.Http.Services;

namespace Quillfern.Game.Community;

/// <summary>Asks for the player's friends when the game data is there.</summary>
public sealed class FriendsManager : PlayerManager<FriendsManager>
{
    protected override void OnCreate() => LoadEvents.OnGameDataRead += Load;
    protected override void OnDestroy() => LoadEvents.OnGameDataRead -= Load;

    private static async void Load(GameData data)
    {
        var reply = await UserService.GetFriendList();
        if (reply.IsAnswered) LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.FriendsLoaded);
    }
}
