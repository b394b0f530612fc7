using System.Collections;
using Quillfern.Engine;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Chat;

/// <summary>
/// Makes villagers comment on a hand now and then, and lets one of them return the player's first greeting at each table. In a lesson, only
/// Mr Halvestra talks.
/// </summary>
internal sealed class BotManager : PlayerManager<BotManager>
{
    /// <summary>Chances in percent that a villager says something: after winning, after losing, and as a greeting.</summary>
    private const int WON = 21, LOST = 13, ALWAYS = 100;

    /// <summary>The tables at which a villager has returned the player's greeting.</summary>
    private readonly HashSet<string> m_Greeted = [];

    /// <summary>For each table, the item that a villager said last. Nobody says it again right after that.</summary>
    private readonly Dictionary<string, int> m_Latest = [];

    protected override void OnCreate()
    {
        Hear(GamesControllerEvents.OnGameStarted, Subscribe);
        TableTalk.Instance.Said += GreetBack;
    }

    private void GreetBack(string gameId, Message message)
    {
        if (!UserManager.Instance.IsUser(message.Sender) || !TableTalk.IsGreeting(message) || m_Greeted.Contains(gameId)) return;
        if (GamesController.Instance.Find(gameId) is not PokerGame { Tournament.IsTutorial: false } game) return;
        PokerPlayerData[] villagers = [.. game.Table.Seats.Players.Where(static player => player.IsBot && !MuteList.Instance.IsPlayerMuted(player.UserID))];
        if (villagers.Length == 0) return;
        m_Greeted.Add(gameId);
        SayMaybe(game, villagers[Random.Shared.Next(villagers.Length)], ALWAYS, ItemTags.HELLO);
    }

    private void Subscribe(BaseGame game)
    {
        if (game is PokerGame { Tournament.IsTutorial: false } poker) poker.Events.OnDevideWin.Add((_, division) => Comment(poker, division));
    }

    private void Comment(PokerGame game, Division division)
    {
        foreach (var player in game.Table.Seats.Players.Where(static player => player is { IsBot: true, HasCards: true }))
        {
            var isWinner = division.Winners.Any(winner => winner.Player == player);
            if (isWinner) SayMaybe(game, player, WON, ItemTags.BOT_CHAT_WON);
            else if (!player.UserHasFolded) SayMaybe(game, player, LOST, ItemTags.BOT_CHAT_LOST);
        }
    }

    private void SayMaybe(PokerGame game, PokerPlayerData player, int chance, string tag)
    {
        if (Random.Shared.Next(100) < chance) Run(SayLater(game, player.UserID, tag));
    }

    private IEnumerator SayLater(PokerGame game, int villager, string tag)
    {
        yield return new Seconds(1 + 3 * Random.Shared.NextSingle());
        if (game.IsDestroyed) yield break;
        var latest = m_Latest.GetValueOrDefault(game.GameId);
        ItemData[] lines = [.. Features.Ask(() => ItemManager.Instance.GetAllItemsByTag(tag), []).Where(line => line.ItemId != latest)];
        if (lines.Length == 0) yield break;
        var line = lines[Random.Shared.Next(lines.Length)];
        m_Latest[game.GameId] = line.ItemId;
        TableTalk.Instance.SayInPassing(
            game.GameId,
            new Message($"{line.ItemId}", line.AppearanceType == AppearanceTypes.CHAT_TEXT ? MessageType.ShortText : MessageType.Emoticon)
            {
                Sender = villager,
                Timestamp = TimeManager.Instance.GetLongServerTimeSeconds(),
            });
    }
}
