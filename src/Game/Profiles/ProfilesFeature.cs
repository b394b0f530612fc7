/*
 * Ties profiles into the game: starts the opener, offers the friendship button for a player's
 * profile and passes the exhibits to the gallery.
 */
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Profiles;

/// <summary>The page about a player that opens when somebody presses their portrait.</summary>
public sealed class ProfilesFeature : Feature
{
    /// <summary>
    /// Instance is read only so that the opener exists and hears pressed faces.
    /// </summary>
    public override void Begin() => _ = ProfileOpener.Instance;

    /// <summary>
    /// Yields one tool at most: a player who has been asked but isn't a friend yet gets none.
    /// </summary>
    public override IEnumerable<ProfileTool> ForPlayer(PlayerProfile player)
    {
        var id = (int)player.UserId;
        if (FriendsManager.Instance.IsFriend(id))
            yield return new("icons/bin", Text.Key("END_FRIENDSHIP"), () => FriendsManager.Instance.AskToRemove(id, player.Name)) { IsMain = true };
        else if (!FriendsManager.Instance.HasAsked(id))
            yield return new("icons/friends", Text.Key("ADD_FRIEND"), () => _ = FriendsManager.Instance.SendFriendRequest(id))
            { IsMain = true, IsDoneOnce = true, Colour = "orange" };
    }

    public override IReadOnlyList<Exhibit> Exhibits => ProfileExhibits.All;
}
