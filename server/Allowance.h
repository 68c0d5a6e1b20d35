// The memory that all open requests and replies may take together. When it gets scarce, the connection has to
// go whose client has been silent the longest. For one thread.
#pragma once

#include <boost/intrusive/list.hpp>
#include <functional>

namespace server {

class Allowance {
  using Link = boost::intrusive::list_base_hook<boost::intrusive::link_mode<boost::intrusive::auto_unlink>>;

 public:
  class Share : public Link {
   public:
    Share(Allowance& all, std::function<void()> end_connection)
        : _all(all), _end_connection(std::move(end_connection)) {}
    ~Share() { _all._taken -= _size; }
    Share(const Share&) = delete;
    Share& operator=(const Share&) = delete;

    // The client has just been heard of, and so much is held for it by now. False when that is too much,
    // though all the others are gone who could go, and for one who had to go: what was read of it before that
    // may still come.
    bool Hold(size_t size) {
      if (_has_gone) return false;
      _all._taken += size - _size;
      _size = size;
      unlink();
      _all._silent.push_back(*this);
      while (_all._taken > _all._size && &_all._silent.front() != this) _all._silent.front().Drop();
      return _all._taken <= _all._size;
    }
    // It's the server's turn: until the next call of Hold, the client can't be blamed for being silent.
    void Work() { unlink(); }

   private:
    void Drop() {
      unlink();
      _has_gone = true;
      _all._taken -= std::exchange(_size, 0);
      _end_connection();
    }

    Allowance& _all;
    const std::function<void()> _end_connection;
    size_t _size = 0;
    bool _has_gone = false;
  };

  explicit Allowance(size_t size) : _size(size) {}

 private:
  const size_t _size;
  size_t _taken = 0;
  boost::intrusive::list<Share, boost::intrusive::constant_time_size<false>> _silent;  // the longest first
};

}  // namespace server
