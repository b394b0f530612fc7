using Quillfern.Engine;

namespace Quillfern.Game.Friends;

/// <summary>The letters that the player and their friends write to each other.</summary>
public interface IPrivateTalk
{
    /// <summary>Raised when letters may have arrived, been read or been removed.</summary>
    IEvent Changed { get; }

    /// <summary>The number of unread letters from all friends together.</summary>
    int Unread { get; }

    int UnreadFrom(int friend);

    /// <summary>Returns when the player or this friend last wrote to the other, in server seconds. Null if there are no letters.</summary>
    long? LatestWith(int friend);

    /// <summary>Opens the letters to and from a friend. While the connection is lost, a message says so instead.</summary>
    void Open(int friend);
}
