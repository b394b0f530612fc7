using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Friends;

/// <summary>The players whose messages and invitations the user doesn't want to see.</summary>
public sealed class MuteList : PlayerManager<MuteList>
{
    public IReadOnlyList<MutedPlayer> MutedPlayers { get; private set; } = [];

    public readonly Event OnMutedPlayersUpdated = new();

    public bool IsPlayerMuted(long userId) => MutedPlayers.Any(muted => muted.UserId == userId);

    /// <summary>
    /// Whether a message is hidden because its sender is muted. Reports about what the sender does in the club are still shown.
    /// </summary>
    public bool Silences(Message message) => message.Type is <= MessageType.Sticker or MessageType.JoinTable && IsPlayerMuted(message.Sender);

    /// <summary>Mutes a player, or unmutes a player who is muted. Asks the user first.</summary>
    public void AskToChange(int userId, string name)
    {
        var isMuted = IsPlayerMuted(userId);
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key(isMuted ? "UNMUTE_DECISION_TITLE" : "MUTE_DECISION_TITLE", ("NAME", name)),
            Message = Text.Key(isMuted ? "UNMUTE_DECISION_MESSAGE" : "MUTE_DECISION_MESSAGE", ("NAME", name)),
            NoText = Text.Key("NOT_NOW"),
            YesText = Text.Key(isMuted ? "UNMUTE" : "MUTE"),
            YesAction = () => _ = SetPlayerMuted(userId, !isMuted),
        });
    }

    public async Task SetPlayerMuted(int userId, bool muted)
    {
        if (muted) Apply(await ExternalCommunicationManager.Instance.Ask(new MutePlayer { UserId = userId }));
        else Apply(await ExternalCommunicationManager.Instance.Ask(new UnmutePlayer { UserId = userId }));
    }

    /// <summary>Takes over the present name and picture of a muted player.</summary>
    public void Follow(int userId, string name, string picture)
    {
        if (MutedPlayers.FirstOrDefault(muted => muted.UserId == userId) is not { } known || (known.Nickname, known.AvatarUrl) == (name, picture)) return;
        Apply([.. MutedPlayers.Select(muted => muted == known ? new() { UserId = userId, Nickname = name, AvatarUrl = picture } : muted)]);
    }

    internal void Apply(IReadOnlyList<MutedPlayer> players)
    {
        MutedPlayers = players;
        OnMutedPlayersUpdated.Raise();
    }

    protected override void OnCreate() => Hear(LoadEvents.OnGameDataRead, Load);

    private void Load(GameData data) => Apply(HttpRecord.Read<ChatLimits>(data.All).Muted);

    private void Apply<T>(Reply<T> reply) where T : Protocol.Chat.MutedPlayers
    {
        if (!IsDestroyed && reply.IsResult(out var list) && list.Players is { } players) Apply(players);
    }
}
